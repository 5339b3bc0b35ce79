import type { InspectionOrder, InspectionOrderRecord } from '@/common/api/types/carManage'
import { on, getPage, type ApiCall } from '../api'
import { cars, isForSale } from '../records/cars'
import { getCarWithPerm, getCar, toCarRow } from '../records/carViews'
import { now } from '../records/log'
import { filterByInstitution, stores } from '../records/institution'
import { defineRecords } from '../world'

const service = 'erp-manage-vehicle'

/** The fields by which the user can sort the cars. The app sends other names for these fields. */
const sortFields: Record<string, string> = {
  create_time: 'createTime',
  update_time: 'createTime',
  suggested_selling_price: 'suggestedSellingPrice',
  stock_age: 'stockAge',
  driven_distance: 'drivenDistance',
}

/** The user selects one value for each of these fields. The list then contains only cars with exactly this value. */
const exactFields = ['regionId', 'storeId', 'brandId', 'seriesId', 'modelId', 'year', 'emissionStd'] as const

/** Returns whether a number or a date is in a range. Both ends of the range are optional. */
function isInRange(value: number | string | undefined, from: unknown, to: unknown): boolean {
  if (!from && !to) return true
  if (value === undefined) return false
  // The limits get the type of the value, because numbers and dates are compared in different ways.
  const toComparable = (limit: unknown) => (typeof value === 'number' ? Number(limit) : String(limit))
  return (!from || value >= toComparable(from)) && (!to || value <= toComparable(to))
}

/** Returns whether a car matches everything that the user has selected in the filter. */
function matchesFilter(car: ReturnType<typeof toCarRow>, filter: ApiCall['params']): boolean {
  const keywords = String(filter.keywords ?? '').toLowerCase()
  const { exteriorColorId: colorIds } = filter
  const mileageInWan = Number(car.drivenDistance) / 10000
  return (
    exactFields.every(field => !filter[field] || String(filter[field]) === String(car[field])) &&
    (!colorIds?.length || colorIds.includes(car.exteriorColorId)) &&
    [car.name, car.vin, car.plate].some(text => text.toLowerCase().includes(keywords)) &&
    isInRange(mileageInWan, filter.drivenDistanceBegin, filter.drivenDistanceEnd) &&
    isInRange(
      car.suggestedSellingPrice,
      filter.suggestedSellingPriceBegin,
      filter.suggestedSellingPriceEnd,
    ) &&
    isInRange(car.purchaseDate, filter.purchaseDateBegin, filter.purchaseDateEnd)
  )
}

/** Returns the cars that all stores of the dealer group sell, including stores that the user doesn't manage. */
export function getSharedStock({ world, userId, params }: ApiCall) {
  const groupStoreIds = filterByInstitution(world, userId, world.get(stores)).map(it => it.id)
  // The cast gives TypeScript one of the possible fields, so that the rows can be compared below.
  const sortField = (sortFields[params.orderBy] ?? 'createTime') as 'createTime'
  const direction = params.order === 'asc' ? 1 : -1
  return world
    .get(cars)
    .filter(car => isForSale(car) && !car.scrapStatus)
    .map(car => {
      const row = toCarRow(world, car)
      return { ...row, stockAge: row.storageAge }
    })
    .filter(car => groupStoreIds.includes(car.storeId) && matchesFilter(car, params))
    .sort((a, b) => direction * ((a[sortField] ?? 0) > (b[sortField] ?? 0) ? 1 : -1))
}
on.post(`${service}/vehicle/shared/pageList`, call => {
  const { data: list, total } = getPage(getSharedStock(call), call.params).fields
  return { list, total }
})

/** Returns the selected cars with their photos. The user shares these cars together. */
on.get(`${service}/share/getShareVehicleInfo`, call =>
  String(call.params.vehicleIds)
    .split(',')
    .map(id => {
      const car = getCar(call, id)
      return {
        ...toCarRow(call.world, car),
        images: car.form.carImgList.map(it => it.coveredImgUrl || it.blurredBackgroundUrl || it.url),
      }
    }),
)

// The inspections that the dealer has ordered from another company, by the id of the car

const inspectionOrders = defineRecords(() => new Map<number, InspectionOrderRecord[]>())

on.post(`${service}/CBSDetection/order`, call => {
  const order = call.params as InspectionOrder
  const { id } = getCarWithPerm(call, order.vehicleId, 'vehicle:detect_dispatch')
  const { provinceName, cityName, areaName, detailedAddress, contactName, contactPhone } = order
  const fieldItems = [
    { label: '检测地址', value: `${provinceName}${cityName}${areaName}${detailedAddress}` },
    { label: '联系人', value: `${contactName} ${contactPhone}` },
    { label: '期望检测时间', value: order.expectTime },
  ]
  const newRecord = { createTime: now(), title: '已派单，等待检测师接单', fieldItems }
  const previousRecords = call.world.get(inspectionOrders).get(id) ?? []
  call.world.get(inspectionOrders).set(id, [newRecord, ...previousRecords])
})
on.post(`${service}/CBSDetection/getRecordByVehicleId/{id}`, ({ world, params }) =>
  world.get(inspectionOrders).get(Number(params.id)),
)
