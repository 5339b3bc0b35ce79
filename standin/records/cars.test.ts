import { beforeEach, expect, test } from 'vitest'
import { checkCarNum, checkVIN } from '@/common/helpers/verification'
import { findRoute } from '../api'
import { World } from '../world'
import { cars, findPlateCity } from './cars'
import { series } from './models'
import '../areas/config'
import '../areas/vehicle'

let world: World
beforeEach(() => void (world = new World()))
const ask = (method: string, path: string, params = {}) => {
  const route = findRoute(method, path)!
  return route.answer({
    world,
    userId: 1,
    headers: {},
    files: [],
    params: { ...params, ...route.fields },
  }) as any
}
const vehicle = 'erp-manage-vehicle/vehicle'

test('the first cars could have been entered by hand', () => {
  const forms = world.get(cars).map(car => car.form)
  for (const { vin, plate, plateCityId, drivenDistance, purchasePrice } of forms) {
    expect([vin, checkVIN(vin), plate, checkCarNum(plate)]).toEqual([vin, true, plate, true])
    expect(findPlateCity(plate)?.cityCode).toBe(plateCityId)
    expect([drivenDistance, purchasePrice].every(Number.isInteger)).toBe(true)
  }
  expect(new Set(forms.flatMap(({ vin, plate }) => [vin, plate])).size).toBe(2 * forms.length)
  expect(series.filter(({ models }) => !models.length)).toHaveLength(1)
})

test('a new car stands first in its list, is counted and loads again as it was entered', () => {
  const counted = () => ask('GET', 'erp-manage-config/v1/list-types', { typeCode: 'vehicle' })[0].list[0].num
  const before = counted()
  const known = ask('GET', `${vehicle}/app/getById/7`)
  const form = { ...known, id: undefined, vin: 'LFV3A24K8P3000001', remark: '新到' }
  const id = ask('POST', `${vehicle}/app/saveVehicle`, form)
  expect(ask('POST', `${vehicle}/app/getPage`, { listId: 1 }).fields.data[0]).toMatchObject({
    id,
    remark: '新到',
  })
  expect(counted()).toBe(before + 1)
  expect(ask('GET', `${vehicle}/app/getById/${id}`)).toMatchObject({ ...form, id })
})

test('what can be done with a car follows from what was done', () => {
  const perms = (id: number) => ask('GET', `${vehicle}/app/getDetails/${id}`).perms
  const { id } = world.get(cars).find(car => car.stockStatus === 0)!
  expect(perms(id)).toContain('vehicle:quick_in_stock')
  expect(perms(id)).not.toContain('vehicle:sales_pricing')
  ask('POST', `${vehicle}/quickInOutStock`, { vehicleId: id, type: 'in' })
  expect(perms(id)).toContain('vehicle:sales_pricing')
  ask('POST', `${vehicle}/scrapSet`, { vehicleId: id, status: 1 })
  expect(perms(id)).toContain('vehicle:scrapped_set_cancel')
  expect(perms(id)).not.toContain('vehicle:edit')
})
