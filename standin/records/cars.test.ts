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
const sendRequest = (method: string, path: string, params = {}) => {
  const route = findRoute(method, path)!
  return route.handle({
    world,
    userId: 1,
    headers: {},
    files: [],
    params: { ...params, ...route.fields },
  }) as any
}
const carService = 'erp-manage-vehicle/vehicle'

test('the sample cars have valid data, and no two have the same VIN or license plate', () => {
  const forms = world.get(cars).map(car => car.form)
  for (const { vin, plate, plateCityId, drivenDistance, purchasePrice } of forms) {
    expect([vin, checkVIN(vin), plate, checkCarNum(plate)]).toEqual([vin, true, plate, true])
    expect(findPlateCity(plate)?.cityCode).toBe(plateCityId)
    expect([drivenDistance, purchasePrice].every(Number.isInteger)).toBe(true)
  }
  expect(new Set(forms.flatMap(({ vin, plate }) => [vin, plate])).size).toBe(2 * forms.length)
  expect(series.filter(({ models }) => !models.length)).toHaveLength(1)
})

test('a new car is the first in its list, is counted, and loads with the saved values', () => {
  const getCarCount = () =>
    sendRequest('GET', 'erp-manage-config/v1/list-types', { typeCode: 'vehicle' })[0].list[0].num
  const previousCount = getCarCount()
  const existingCar = sendRequest('GET', `${carService}/app/getById/7`)
  const form = { ...existingCar, id: undefined, vin: 'LFV3A24K8P3000001', remark: '新到' }
  const id = sendRequest('POST', `${carService}/app/saveVehicle`, form)
  expect(sendRequest('POST', `${carService}/app/getPage`, { listId: 1 }).fields.data[0]).toMatchObject({
    id,
    remark: '新到',
  })
  expect(getCarCount()).toBe(previousCount + 1)
  expect(sendRequest('GET', `${carService}/app/getById/${id}`)).toMatchObject({ ...form, id })
})

test('the permissions for a car change when it enters the stock or is scrapped', () => {
  const getPerms = (id: number) => sendRequest('GET', `${carService}/app/getDetails/${id}`).perms
  const { id } = world.get(cars).find(car => car.stockStatus === 0)!
  expect(getPerms(id)).toContain('vehicle:quick_in_stock')
  expect(getPerms(id)).not.toContain('vehicle:sales_pricing')
  sendRequest('POST', `${carService}/quickInOutStock`, { vehicleId: id, type: 'in' })
  expect(getPerms(id)).toContain('vehicle:sales_pricing')
  sendRequest('POST', `${carService}/scrapSet`, { vehicleId: id, status: 1 })
  expect(getPerms(id)).toContain('vehicle:scrapped_set_cancel')
  expect(getPerms(id)).not.toContain('vehicle:edit')
})
