import { ApprovalType } from '@/common/api/types/approvalManage'
import {
  SellingType,
  type CostForm,
  type SalePricing,
  type ReconditioningRecord,
} from '@/common/api/types/carManage'
import { on, ApiError, type ApiCall } from '../api'
import { toWan } from '../records/amounts'
import { submitApproval, needsApproval } from '../records/approvals'
import {
  cars,
  CarSaleStatus,
  findApprovedPricing,
  isForSale,
  PricingRequestStatus,
  type Car,
  type Pricing,
} from '../records/cars'
import { getCarWithPerm, getCar, getCarPerms, toCarRow } from '../records/carViews'
import { createLogEntry, getNickname, now } from '../records/log'
import { findActiveSale } from '../records/orders'
import { filterPerms, canSeePrices } from '../records/institution'
import { getCosts, getTotalCost, toProfitDetail } from '../records/profit'
import type { World } from '../world'

const service = 'erp-manage-vehicle'

const addLogEntry = (call: ApiCall, car: Car, content: string) =>
  car.logs.unshift(createLogEntry(call, content))

// The selling prices of a car

/** The permissions to see the lowest prices that the staff may offer to a customer. */
const limitPerms = [
  'common:manager_limit_price:view',
  'common:consultant_limit_price:view',
  'common:special_loan_price:view',
]

/**
 * Returns how many other cars of the same series are for sale and how many are sold, with the range of their prices.
 */
function getSameSeriesFields(world: World, car: Car) {
  const { brandId, seriesId } = car.form
  const sameSeriesCars = world
    .get(cars)
    .filter(it => it !== car && it.form.brandId === brandId && it.form.seriesId === seriesId)
  // Cars without an approved price are left out.
  const pricesInWan = sameSeriesCars
    .flatMap(it => findApprovedPricing(it)?.suggestedSellingPrice ?? [])
    .map(toWan)
  return {
    onSaleNum: sameSeriesCars.filter(isForSale).length,
    soldNum: sameSeriesCars.filter(it => it.saleStatus === CarSaleStatus.sold).length,
    priceRange: pricesInWan.length ? `${Math.min(...pricesInWan)}万-${Math.max(...pricesInWan)}万` : '',
  }
}

/** The current prices of a car, with data that help to find a new price. */
on.get(`${service}/salePricing/getSalePricing/{id}`, call => {
  const car = getCar(call, call.params.id)
  const { form } = car
  const { storageAge, storeArea } = toCarRow(call.world, car)
  const pricing = findApprovedPricing(car)
  return {
    vehicleId: car.id,
    suggestedSellingType: pricing?.suggestedSellingType ?? null,
    storageAge,
    purchasePrice: form.purchasePrice,
    suggestedSellingPrice: pricing?.suggestedSellingPrice,
    startingPrice: pricing?.startingPrice,
    reservePrice: pricing?.reservePrice,
    managerLimitPrice: pricing?.managerLimitPrice,
    consultantLimitPrice: pricing?.consultantLimitPrice,
    specialLoanPrice: pricing?.specialLoanPrice,
    remark: pricing?.remark,
    provinceId: storeArea.provinceId,
    cityId: storeArea.cityId,
    perms: filterPerms(call.world, call.userId, limitPerms),
    sameCarStatInfo: {
      ...getSameSeriesFields(call.world, car),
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

/** Returns the amount that the user has entered, or undefined if there is none. */
const toPrice = (amount: unknown) => (Number(amount) > 0 ? Number(amount) : undefined)

/** Requests an approval for new prices of a car. The new prices are valid once the approval has been granted. */
on.post(`${service}/salePricing/save`, call => {
  const { isSurePricing, ...form } = call.params as SalePricing & { isSurePricing: 0 | 1 }
  const car = getCarWithPerm(call, form.vehicleId, 'vehicle:sales_pricing')
  if (car.pricings[0]?.status === PricingRequestStatus.inApproval)
    throw new ApiError('A0400', '定价审批中，请勿重复申请')
  const suggestedSellingPrice = toPrice(form.suggestedSellingPrice)
  const startingPrice = toPrice(form.startingPrice)
  const reservePrice = toPrice(form.reservePrice)
  if (!suggestedSellingPrice || !startingPrice || !reservePrice) throw new ApiError('A0400', '价格必须大于0')
  // After the error A0413, the user can confirm the prices. Staff who need an approval get A0414 instead. They must
  // change the prices.
  const isGapTooLarge = Math.abs(startingPrice - reservePrice) > reservePrice * 0.2
  if (isGapTooLarge && needsApproval(call)) throw new ApiError('A0414', '起拍价与保留价相差超过20%')
  if (isGapTooLarge && !isSurePricing) throw new ApiError('A0413', '起拍价与保留价相差超过20%')

  const applyUser = getNickname(call)
  const applyTime = now()
  const pricing: Pricing = {
    id: call.world.nextId(),
    status: PricingRequestStatus.inApproval,
    suggestedSellingType:
      Number(form.suggestedSellingType) === SellingType.wholesale
        ? SellingType.wholesale
        : SellingType.retail,
    suggestedSellingPrice,
    startingPrice,
    reservePrice,
    managerLimitPrice: toPrice(form.managerLimitPrice),
    consultantLimitPrice: toPrice(form.consultantLimitPrice),
    specialLoanPrice: toPrice(form.specialLoanPrice),
    remark: form.remark ?? '',
    applyUser,
    applyTime,
    operator: applyUser,
    operateTime: applyTime,
  }
  car.pricings.unshift(pricing)
  addLogEntry(call, car, '销售定价')
  submitApproval(call, ApprovalType.salePrice, pricing.id, pricing.remark)
})

/**
 * Changes the order in which the items of a record are stored. The app must not rely on this order, because the server
 * may return the items in any order.
 */
const changeOrder = <Item>(items: Item[]): Item[] => items.toReversed()

// The costs of a car

/** Finds the cost whose id is in the request, and the car to which the cost belongs. */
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
  const fields = {
    item: changeOrder(item),
    remark,
    photos: imageList,
    imageList: imageList.map(({ url }) => url),
  }
  if (id) {
    Object.assign(getCarCost(call).cost, fields)
    addLogEntry(call, car, '编辑费用')
    return
  }
  const author = { createUser: getNickname(call), createTime: now() }
  car.costs.unshift({ id: call.world.nextId(), ...fields, ...author })
  addLogEntry(call, car, '录入费用')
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

// The reconditioning of a car before its sale

/** The work that can be done on a car. Costs are in 元. */
const reconditioningItems: [name: string, cost: number, workingHours: number][] = [
  ['机油保养', 380, 1],
  ['刹车片更换', 650, 2],
  ['全车抛光', 500, 4],
  ['内饰清洗', 300, 3],
  ['轮胎更换', 1800, 2],
  ['钣金喷漆', 1200, 8],
]
/** The work from which the user chooses what was done with a car. */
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
  const form = call.params as ReconditioningRecord & { vehicleId: number }
  const { id, vehicleId } = form
  const itemList = changeOrder(form.itemList)
  const car = getCarWithPerm(call, vehicleId, 'vehicle:apply_readiness')
  if (id) {
    const record = car.servicings.find(it => it.id === Number(id))
    if (!record) throw new ApiError('A0400', '整备记录不存在')
    record.itemList = itemList
    addLogEntry(call, car, '编辑整备记录')
    return
  }
  const author = { createUser: getNickname(call), createTime: now() }
  car.servicings.unshift({ id: call.world.nextId(), itemList, ...author })
  addLogEntry(call, car, '新增整备记录')
})
on.delete(`${service}/vehicleReadiness/delete/{id}`, call => {
  const ids = String(call.params.id).split(',').map(Number)
  const carsWithRecords = call.world
    .get(cars)
    .filter(car => car.servicings.some(({ id }) => ids.includes(id)))
  for (const car of carsWithRecords) {
    getCarWithPerm(call, car.id, 'vehicle:apply_readiness')
    car.servicings = car.servicings.filter(({ id }) => !ids.includes(id))
    addLogEntry(call, car, '删除整备记录')
  }
})
