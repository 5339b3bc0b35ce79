import type { InspectionOrder, InspectionOrderRecord } from '@/common/api/types/carManage'
import { on, getPage, type ApiCall } from '../api'
import { cars } from '../records/cars'
import { getCarWithPerm, getCar, toCarRow } from '../records/carViews'
import { now } from '../records/log'
import { filterByGroup, stores } from '../records/institution'
import { defineRecords } from '../world'

const service = 'erp-manage-vehicle'
const sortFields: Record<string, string> = {
  create_time: 'createTime',
  update_time: 'createTime',
  suggested_selling_price: 'suggestedSellingPrice',
  stock_age: 'stockAge',
  driven_distance: 'drivenDistance',
}

/** The cars that all stores of the group sell, including the stores that the user doesn't manage. */
export function getSharedStock({ world, userId, params }: ApiCall) {
  const groupStoreIds = filterByGroup(world, userId, world.get(stores)).map(it => it.id)
  const keywords = String(params.keywords ?? '').toLowerCase()
  const matches = (name: string, value: unknown) => !params[name] || String(params[name]) === String(value)
  const isInRange = (name: string, value: number | string | undefined) => {
    const [from, to] = [params[`${name}Begin`], params[`${name}End`]]
    if (!from && !to) return true
    const toComparable = (limit: unknown) => (typeof value === 'number' ? Number(limit) : String(limit))
    return value !== undefined && (!from || value >= toComparable(from)) && (!to || value <= toComparable(to))
  }
  const found = world
    .get(cars)
    .filter(car => car.stockStatus === 1 && car.saleStatus !== 2 && !car.scrapStatus)
    .map(car => ({ ...toCarRow(world, car), stockAge: toCarRow(world, car).storageAge }))
    .filter(
      car =>
        groupStoreIds.includes(car.storeId) &&
        matches('regionId', car.regionId) &&
        matches('storeId', car.storeId) &&
        ['brandId', 'seriesId', 'modelId', 'year', 'emissionStd'].every(name =>
          matches(name, car[name as 'emissionStd']),
        ) &&
        (!params.exteriorColorId?.length || params.exteriorColorId.includes(car.exteriorColorId)) &&
        [car.name, car.vin, car.plate].some(text => text.toLowerCase().includes(keywords)) &&
        isInRange('drivenDistance', Number(car.drivenDistance) / 10000) &&
        isInRange('suggestedSellingPrice', car.suggestedSellingPrice) &&
        isInRange('purchaseDate', car.purchaseDate),
    )
  const sortField = (sortFields[params.orderBy] ?? 'createTime') as 'createTime'
  const direction = params.order === 'asc' ? 1 : -1
  return found.sort((a, b) => direction * ((a[sortField] ?? 0) > (b[sortField] ?? 0) ? 1 : -1))
}
on.post(`${service}/vehicle/shared/pageList`, call => {
  const { data: list, total } = getPage(getSharedStock(call), call.params).fields
  return { list, total }
})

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

// Inspections that the dealer orders from another company, by the id of the car

const inspectionOrders = defineRecords(() => new Map<number, InspectionOrderRecord[]>())

on.post(`${service}/CBSDetection/order`, call => {
  const order = call.params as InspectionOrder
  const { id } = getCarWithPerm(call, order.vehicleId, 'vehicle:detect_dispatch')
  const { provinceName, cityName, areaName, detailedAddress } = order
  const fieldItems = Object.entries({
    检测地址: `${provinceName}${cityName}${areaName}${detailedAddress}`,
    联系人: `${order.contactName} ${order.contactPhone}`,
    期望检测时间: order.expectTime,
  }).map(([label, value]) => ({ label, value }))
  const all = call.world.get(inspectionOrders)
  all.set(id, [{ createTime: now(), title: '已派单，等待检测师接单', fieldItems }, ...(all.get(id) ?? [])])
})
on.post(`${service}/CBSDetection/getRecordByVehicleId/{id}`, ({ world, params }) =>
  world.get(inspectionOrders).get(Number(params.id)),
)
