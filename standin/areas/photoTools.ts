/*
 * Prefills the form for a car's photo inspection, takes requests for it and lists them. The two
 * maps, keyed by the numeric car id, link the endpoints: applying fills both, the prefilled form
 * reads one and the list the other.
 */
import type { RemoteInspectionForm, RemoteInspectionRecord } from '@/common/api/types/carManage'
import { on, paged, Refusal } from '../api'
import { cars } from '../records/cars'
import { whole } from '../records/forms'
import { now } from '../records/log'
import { kind } from '../world'

/** Inspections from photos: what was last sent of each car, and its requests, the latest first. */
const forms = kind(() => new Map<number, RemoteInspectionForm>())
const requests = kind(() => new Map<number, RemoteInspectionRecord[]>())

// Later spreads win: the form last sent overrides the car's own data, but `id` and `video` are set
// from the car again, whatever was sent.
on.get('erp-manage-vehicle/vehicle/{id}/detectionForm', ({ world, params }) => {
  const car = world.of(cars).find(it => it.id === Number(params.id))
  if (!car) throw new Refusal('A0400', '车辆不存在')
  const { video, moreInfo, ...form } = car.form
  const { chairColor, keyCount, ownersType: carownerstype } = moreInfo
  const { productionDate = form.productionDate } = moreInfo
  return whole('carInspection', {
    ...{ ...form, chairColor, keyCount, carownerstype, productionDate },
    ...world.of(forms).get(car.id),
    ...{ id: car.id, video },
  })
})

// A second request replaces the stored form as a whole, but goes in front of the earlier requests,
// so the list needs no sorting.
on.post('erp-manage-vehicle/remoteDetection/apply', ({ world, params }) => {
  const id = Number(params.id)
  world.of(forms).set(id, params as RemoteInspectionForm)
  const request = { createTime: now(), title: '远程检测', status: 1, statusName: '检测中', items: [] }
  world.of(requests).set(id, [request, ...(world.of(requests).get(id) ?? [])])
})

// A car without requests is paged as an empty list.
on.post('erp-manage-vehicle/remoteDetection/{vehicleId}/records', ({ world, params }) => {
  const { data: list, total } = paged(world.of(requests).get(Number(params.vehicleId)) ?? [], params).fields
  return { list, total }
})
