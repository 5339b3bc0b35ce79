import type { InspectionOrder, InspectionOrderRecord } from '@/common/api/types/carManage'
import { on, getPage, type ApiCall } from '../api'
import { cars } from '../records/cars'
import { getCarWithPerm, getCar, toCarRow } from '../records/carViews'
import { now } from '../records/log'
import { filterByGroup, stores } from '../records/institution'
import { defineRecords } from '../world'

const service = 'erp-manage-vehicle'
const columns: Record<string, string> = {
  create_time: 'createTime',
  update_time: 'createTime',
  suggested_selling_price: 'suggestedSellingPrice',
  stock_age: 'stockAge',
  driven_distance: 'drivenDistance',
}

/** What all stores of the group have to sell, whoever asks. */
export function sharedStock({ world, userId, params }: ApiCall) {
  const group = filterByGroup(world, userId, world.get(stores)).map(it => it.id)
  const words = String(params.keywords ?? '').toLowerCase()
  const same = (name: string, value: unknown) => !params[name] || String(params[name]) === String(value)
  const within = (name: string, value: number | string | undefined) => {
    const [from, to] = [params[`${name}Begin`], params[`${name}End`]]
    if (!from && !to) return true
    const of = (end: unknown) => (typeof value === 'number' ? Number(end) : String(end))
    return value !== undefined && (!from || value >= of(from)) && (!to || value <= of(to))
  }
  const found = world
    .get(cars)
    .filter(car => car.stockStatus === 1 && car.saleStatus !== 2 && !car.scrapStatus)
    .map(car => ({ ...toCarRow(world, car), stockAge: toCarRow(world, car).storageAge }))
    .filter(
      car =>
        group.includes(car.storeId) &&
        same('regionId', car.regionId) &&
        same('storeId', car.storeId) &&
        ['brandId', 'seriesId', 'modelId', 'year', 'emissionStd'].every(name =>
          same(name, car[name as 'emissionStd']),
        ) &&
        (!params.exteriorColorId?.length || params.exteriorColorId.includes(car.exteriorColorId)) &&
        [car.name, car.vin, car.plate].some(text => text.toLowerCase().includes(words)) &&
        within('drivenDistance', Number(car.drivenDistance) / 10000) &&
        within('suggestedSellingPrice', car.suggestedSellingPrice) &&
        within('purchaseDate', car.purchaseDate),
    )
  const column = (columns[params.orderBy] ?? 'createTime') as 'createTime'
  const direction = params.order === 'asc' ? 1 : -1
  return found.sort((a, b) => direction * ((a[column] ?? 0) > (b[column] ?? 0) ? 1 : -1))
}
on.post(`${service}/vehicle/shared/pageList`, call => {
  const { data: list, total } = getPage(sharedStock(call), call.params).fields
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

// Inspections by others, by the car

const orders = defineRecords(() => new Map<number, InspectionOrderRecord[]>())

on.post(`${service}/CBSDetection/order`, call => {
  const order = call.params as InspectionOrder
  const { id } = getCarWithPerm(call, order.vehicleId, 'vehicle:detect_dispatch')
  const { provinceName, cityName, areaName, detailedAddress } = order
  const fieldItems = Object.entries({
    检测地址: `${provinceName}${cityName}${areaName}${detailedAddress}`,
    联系人: `${order.contactName} ${order.contactPhone}`,
    期望检测时间: order.expectTime,
  }).map(([label, value]) => ({ label, value }))
  const all = call.world.get(orders)
  all.set(id, [{ createTime: now(), title: '已派单，等待检测师接单', fieldItems }, ...(all.get(id) ?? [])])
})
on.post(`${service}/CBSDetection/getRecordByVehicleId/{id}`, ({ world, params }) =>
  world.get(orders).get(Number(params.id)),
)
