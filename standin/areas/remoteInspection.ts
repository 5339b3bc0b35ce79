/*
 * Supplies the form for inspecting a car, accepts requests for remote inspections and lists the
 * requests of a car. The apply handler writes to both maps under the numeric car id. The form
 * handler then reads the sent form from one map, and the records handler reads the history from
 * the other.
 */
import type { RemoteInspectionForm, RemoteInspectionRecord } from '@/common/api/types/carManage'
import { on, getPage, ApiError } from '../api'
import { cars } from '../records/cars'
import { addMissingFields } from '../records/forms'
import { now } from '../records/log'
import { defineRecords } from '../world'

/**
 * A remote inspection is done from photos. `sentForms` contains the latest form for each car, `requests` all
 * inspections of a car, the latest first.
 */
const sentForms = defineRecords(() => new Map<number, RemoteInspectionForm>())
const requests = defineRecords(() => new Map<number, RemoteInspectionRecord[]>())

on.get('erp-manage-vehicle/vehicle/{id}/detectionForm', ({ world, params }) => {
  const car = world.get(cars).find(it => it.id === Number(params.id))
  if (!car) throw new ApiError('A0400', '车辆不存在')
  const { video, moreInfo, ...form } = car.form
  // The default applies only if `moreInfo` has no `productionDate` or it is undefined. A null
  // there is kept and hides the date of the form.
  const { chairColor, keyCount, ownersType, productionDate = form.productionDate } = moreInfo
  // The order decides which value wins: the latest sent form replaces the data of the car, but
  // `id` and `video` always come from the car. Before the first request, the map returns
  // undefined, and spreading that adds nothing.
  return addMissingFields('carInspection', {
    ...form,
    chairColor,
    keyCount,
    carownerstype: ownersType,
    productionDate,
    ...world.get(sentForms).get(car.id),
    id: car.id,
    video,
  })
})

on.post('erp-manage-vehicle/remoteDetection/apply', ({ world, params }) => {
  const id = Number(params.id)
  // Replaces the form of an earlier request, whereas the list of requests below keeps growing.
  world.get(sentForms).set(id, params as RemoteInspectionForm)
  const newRequest = { createTime: now(), title: '远程检测', status: 1, statusName: '检测中', items: [] }
  const previousRequests = world.get(requests).get(id) ?? []
  world.get(requests).set(id, [newRequest, ...previousRequests])
})

on.post('erp-manage-vehicle/remoteDetection/{vehicleId}/records', ({ world, params }) => {
  const requestsOfCar = world.get(requests).get(Number(params.vehicleId)) ?? []
  // This endpoint returns the rows as `list` inside of the data, so the result of `getPage` is
  // unpacked and renamed.
  const { data: list, total } = getPage(requestsOfCar, params).fields
  return { list, total }
})
