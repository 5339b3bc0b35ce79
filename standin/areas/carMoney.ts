import type { CostForm, SalePricing, ReconditioningRecord } from '@/common/api/types/carManage'
import { on, ApiError, type ApiCall } from '../api'
import { submitApproval, needsApproval } from '../records/approvals'
import { cars, type Car, type Pricing } from '../records/cars'
import { getCarWithPerm, getCar, getCarPerms, toCarRow } from '../records/carViews'
import { createLogEntry, getNickname, now } from '../records/log'
import { findActiveSale } from '../records/orders'
import { filterPerms, canSeePrices } from '../records/institution'
import { getCosts, getTotalCost, toProfitDetail } from '../records/profit'

const service = 'erp-manage-vehicle'

const addLogEntry = (call: ApiCall, car: Car, content: string) =>
  car.logs.unshift(createLogEntry(call, content))

// Prices

const limitPerms = ['manager_limit_price', 'consultant_limit_price', 'special_loan_price']

on.get(`${service}/salePricing/getSalePricing/{id}`, call => {
  const car = getCar(call, call.params.id)
  const { form } = car
  const { storageAge, storeArea } = toCarRow(call.world, car)
  const price = car.pricings.find(it => it.status === 1)
  const sameSeriesCars = call.world
    .get(cars)
    .filter(it => it !== car && it.form.brandId === form.brandId && it.form.seriesId === form.seriesId)
  const sellingPrices = sameSeriesCars
    .flatMap(it => it.pricings.find(({ status }) => status === 1)?.suggestedSellingPrice ?? [])
    .map(amount => amount / 10000)
  return {
    vehicleId: car.id,
    suggestedSellingType: price?.suggestedSellingType ?? null,
    storageAge,
    purchasePrice: form.purchasePrice,
    suggestedSellingPrice: price?.suggestedSellingPrice,
    startingPrice: price?.startingPrice,
    reservePrice: price?.reservePrice,
    managerLimitPrice: price?.managerLimitPrice,
    consultantLimitPrice: price?.consultantLimitPrice,
    specialLoanPrice: price?.specialLoanPrice,
    remark: price?.remark,
    provinceId: storeArea.provinceId,
    cityId: storeArea.cityId,
    perms: filterPerms(
      call.world,
      call.userId,
      limitPerms.map(it => `common:${it}:view`),
    ),
    sameCarStatInfo: {
      onSaleNum: sameSeriesCars.filter(it => it.stockStatus === 1 && it.saleStatus !== 2).length,
      soldNum: sameSeriesCars.filter(it => it.saleStatus === 2).length,
      priceRange: sellingPrices.length
        ? `${Math.min(...sellingPrices)}万-${Math.max(...sellingPrices)}万`
        : '',
      brandId: form.brandId,
      brandName: form.brandName,
      seriesId: form.seriesId,
      seriesName: form.seriesName,
      modelId: form.modelId,
      registrationDate: form.registrationDate,
      plateProvinceId: form.plateProvinceId,
      plateProvinceName: form.plateProvinceName,
      plateCityId: form.plateCityId,
      plateCityName: form.plateCityName,
      drivenDistance: form.drivenDistance,
    },
  }
})

on.post(`${service}/salePricing/save`, call => {
  const { isSurePricing, ...form } = call.params as SalePricing & { isSurePricing: 0 | 1 }
  const car = getCarWithPerm(call, form.vehicleId, 'vehicle:sales_pricing')
  if (car.pricings[0]?.status === 0) throw new ApiError('A0400', '定价审批中，请勿重复申请')
  const toPrice = (amount: unknown) => (Number(amount) > 0 ? Number(amount) : undefined)
  const [suggestedSellingPrice, startingPrice, reservePrice] = [
    toPrice(form.suggestedSellingPrice),
    toPrice(form.startingPrice),
    toPrice(form.reservePrice),
  ]
  if (!suggestedSellingPrice || !startingPrice || !reservePrice) throw new ApiError('A0400', '价格必须大于0')
  const isGapTooLarge = Math.abs(startingPrice - reservePrice) > reservePrice * 0.2
  if (isGapTooLarge && needsApproval(call)) throw new ApiError('A0414', '起拍价与保留价相差超过20%')
  if (isGapTooLarge && !isSurePricing) throw new ApiError('A0413', '起拍价与保留价相差超过20%')

  const [applyUser, applyTime] = [getNickname(call), now()]
  const pricing: Pricing = {
    id: call.world.nextId(),
    status: 0,
    suggestedSellingType: Number(form.suggestedSellingType) === 1 ? 1 : 0,
    ...{ suggestedSellingPrice, startingPrice, reservePrice },
    managerLimitPrice: toPrice(form.managerLimitPrice),
    consultantLimitPrice: toPrice(form.consultantLimitPrice),
    specialLoanPrice: toPrice(form.specialLoanPrice),
    remark: form.remark ?? '',
    ...{ applyUser, applyTime, operator: applyUser, operateTime: applyTime },
  }
  car.pricings.unshift(pricing)
  addLogEntry(call, car, '销售定价')
  submitApproval(call, '02', pricing.id, pricing.remark)
})

// Costs

function getCarCost({ world, params }: ApiCall) {
  for (const car of world.get(cars)) {
    const cost = car.costs.find(it => it.id === Number(params.id))
    if (cost) return { car, cost }
  }
  throw new ApiError('A0400', '费用记录不存在')
}

on.get(`${service}/vehicleCost/getEditInfoById/{id}`, call => {
  const { car, cost } = getCarCost(call)
  const { id, item, remark, photos = [] } = cost
  return { id, vehicleId: car.id, item, remark, imageList: photos }
})
on.post(`${service}/vehicleCost/saveCost`, call => {
  const { id, vehicleId, item, remark, imageList } = call.params as CostForm
  const car = getCarWithPerm(call, vehicleId, 'vehicle:cost_apply')
  const fields = { item, remark, photos: imageList, imageList: imageList.map(({ url }) => url) }
  if (id) Object.assign(getCarCost(call).cost, fields)
  else {
    const author = { createUser: getNickname(call), createTime: now() }
    car.costs.unshift({ id: call.world.nextId(), ...fields, ...author })
  }
  addLogEntry(call, car, id ? '编辑费用' : '录入费用')
})
on.delete(`${service}/vehicleCost/delete/{id}`, call => {
  const { car, cost } = getCarCost(call)
  getCarWithPerm(call, car.id, 'vehicle:cost_apply')
  car.costs = car.costs.filter(it => it !== cost)
  addLogEntry(call, car, '删除费用')
})

on.get(`${service}/vehicle/getVehicleCostDetail/{id}`, call => {
  const car = getCar(call, call.params.id)
  return {
    totalCost: getTotalCost(car) / 10000,
    firstItemList: getCosts(car).map(({ label, amount, children }) => ({
      title: label,
      price: amount,
      secondItemList: children.map(it => ({ title: it.label, price: it.amount })),
    })),
  }
})
on.get(`${service}/vehicle/{vehicleId}/grossProfitDetail`, call => {
  const car = getCar(call, call.params.vehicleId)
  return toProfitDetail(canSeePrices(call), car, findActiveSale(call.world, car.id))
})

// Reconditioning

const reconditioningItems: [name: string, cost: number, workingHours: number][] = [
  ['机油保养', 380, 1],
  ['刹车片更换', 650, 2],
  ['全车抛光', 500, 4],
  ['内饰清洗', 300, 3],
  ['轮胎更换', 1800, 2],
  ['钣金喷漆', 1200, 8],
]
on.get('erp-manage-config/configReadinessItem/getList', () =>
  reconditioningItems.map(([name, cost, workingHours], index) => ({
    id: index + 1,
    name,
    cost,
    workingHours,
  })),
)

on.get(`${service}/vehicleReadiness/getByVehicleId/{id}`, call => {
  const car = getCar(call, call.params.id)
  return { recordList: car.servicings, perms: getCarPerms(call, car) }
})
on.post(`${service}/vehicleReadiness/saveReadiness`, call => {
  const { id, vehicleId, itemList } = call.params as ReconditioningRecord & { vehicleId: number }
  const car = getCarWithPerm(call, vehicleId, 'vehicle:apply_readiness')
  const record = car.servicings.find(it => it.id === Number(id))
  if (id && !record) throw new ApiError('A0400', '整备记录不存在')
  if (record) record.itemList = itemList
  else {
    const author = { createUser: getNickname(call), createTime: now() }
    car.servicings.unshift({ id: call.world.nextId(), itemList, ...author })
  }
  addLogEntry(call, car, id ? '编辑整备记录' : '新增整备记录')
})
on.delete(`${service}/vehicleReadiness/delete/{id}`, call => {
  const ids = String(call.params.id).split(',').map(Number)
  for (const car of call.world.get(cars).filter(it => it.servicings.some(({ id }) => ids.includes(id)))) {
    getCarWithPerm(call, car.id, 'vehicle:apply_readiness')
    car.servicings = car.servicings.filter(({ id }) => !ids.includes(id))
    addLogEntry(call, car, '删除整备记录')
  }
})
