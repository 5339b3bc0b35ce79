/*
 * Serves the cars of the dealer: their list, details and forms, the changes of their stock status,
 * and what is recorded about them. Handlers load a car with `getCar` and change it in place; rows
 * for lists are derived from the cars by `toCarRow` at each request. Status fields lie on the car
 * itself and the entered data in `car.form`, so saving the form doesn't touch the status. Simple
 * changes go through `changeCar`, which couples each of them with a log entry.
 */
import { ApprovalType } from '@/common/api/types/approvalManage'
import { SameModelKind, type CarForm } from '@/common/api/types/carManage'
import { envelope, on, getPage, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { findApprovals } from '../records/approvals'
import { cars, CarSaleStatus, createCar, isForSale, StockStatus, type Car } from '../records/cars'
import { toCarDetail, getCar, toCarRow } from '../records/carViews'
import { saveCustomer } from '../records/customers'
import { areas } from '../records/dictionaries'
import { addListType, createChoices, createFilterField, getDictionaryOptions } from '../records/listViews'
import { addMissingFields } from '../records/forms'
import { createLogEntry, getNickname, today } from '../records/log'
import { MessageClass, MessageCode, sendMessage } from '../records/messages'
import { brands, sampleVins, series } from '../records/models'
import { stores, type Store } from '../records/institution'
import type { World } from '../world'
import { getModelEquipment } from './equipment'

const service = 'erp-manage-vehicle'
/**
 * Rows are not kept between requests, so a changed car needs no further update.
 */
const getRows = (world: World) => world.get(cars).map(car => toCarRow(world, car))

/** Finds a store by its id. Throws if there is none. */
function getStore({ world }: ApiCall, id: unknown): Store {
  // Store ids are numbers, but forms may send them as text. An undefined id turns into NaN and
  // ends in the error.
  const store = world.get(stores).find(it => it.id === Number(id))
  if (!store) throw new ApiError('A0400', '门店不存在')
  return store
}

/** Adds an entry to the log of a car. The author is the current user. */
function addLogEntry(call: ApiCall, car: Car, content: string) {
  // The newest entry goes first, and the log endpoint pages through the array in this order.
  car.logs.unshift(createLogEntry(call, content))
}

// The lists of cars

const seriesByBrand = brands.map(({ id, name }) => ({
  value: id,
  label: name,
  children: series.filter(it => it.brandId === id).map(it => ({ value: it.id, label: it.name })),
}))

// Choices are numbered by position, from 0 or from the given first code. So 未售, 已售 and 已预订 are 1,
// 2 and 3, and the view 已预订 asks for "3"; a choice inserted in between would shift the views. A
// range is a pair of limits in the unit of its field, and an empty limit leaves that side open:
// 超期库存 means 60 days or more in stock. `valueType` and `fieldUnit` are added after the spread to
// refine a plain range field.
addListType('stock_manage', {
  module: 'vehicle',
  typeName: '库存车辆',
  rows: getRows,
  filters: [
    createFilterField('stockStatus', '库存状态', 'select', createChoices('待入库 在库 已出库')),
    createFilterField('saleStatus', '销售状态', 'radio', createChoices('未售 已售 已预订', 1)),
    createFilterField('pricingStatus', '定价状态', 'radio', createChoices('未定价 审批中 已定价')),
    createFilterField('putOnStatus', '微店', 'radio', createChoices('未上架 已上架')),
    createFilterField('regionStore', '大区门店', 'region_store_select'),
    createFilterField('brandModel', '品牌车型', 'brand_model_select'),
    createFilterField('seriesId', '车系', 'tree_multi_select', seriesByBrand),
    {
      ...createFilterField('suggestedSellingPrice', '零售价', 'input_range'),
      valueType: 'float',
      fieldUnit: '万',
    },
    { ...createFilterField('storageAge', '库龄', 'input_range'), valueType: 'integer', fieldUnit: '天' },
    createFilterField('vin', 'VIN码', 'input'),
    createFilterField('registrationDate', '注册日期', 'date_range'),
    createFilterField('purchaseDate', '采购日期', 'date'),
    createFilterField('createTime', '创建时间', 'date_time_range'),
    createFilterField('auctionTime', '竞拍场次', 'date_time'),
    createFilterField('exteriorColorId', '车身颜色', 'color_multi_select'),
    createFilterField('chairColor', '座椅颜色', 'color_select'),
    createFilterField('emissionStd', '排放标准', 'checkbox', getDictionaryOptions('PFBZ')),
    createFilterField('natureOfuse', '使用性质', 'multi_select', getDictionaryOptions('SYXZ')),
    createFilterField('certificateRecord', '产证变更', 'multi_select'),
    createFilterField('purchaseTypeSecond', '收购类型', 'any_option_cascader', getDictionaryOptions('CGLY')),
    createFilterField('plateCityId', '车牌所属地', 'tree_select', areas),
    createFilterField('sellerArea', '客户所在地', 'area_select'),
    createFilterField('storeArea', '所在地区', 'area_any_select'),
    createFilterField('remark', '备注', 'textarea'),
  ],
  columns: {
    enterStockDate: '入库日期',
    exteriorColorName: '车身颜色',
    emissionStdName: '排放标准',
    natureOfuseName: '使用性质',
    purchaseTypeName: '收购类型',
    purchaseDate: '采购日期',
  },
  sorts: {
    createTime: '创建时间',
    storageAge: '库龄',
    suggestedSellingPrice: '零售价',
    drivenDistance: '里程',
    registrationDate: '注册日期',
  },
  views: {
    在库: { stockStatus: '1' },
    待入库: { stockStatus: '0' },
    待定价: { stockStatus: '1', pricingStatus: '0' },
    已上架: { putOnStatus: '1' },
    已预订: { saleStatus: '3' },
    已售: { saleStatus: '2' },
    超期库存: { stockStatus: '1', storageAge: ['60', ''] },
    全部: {},
  },
  firstId: 1,
})

// The search on home looks this path up in `searchedLists` to count cars. After a change of the
// path here alone, it would show 0.
on.post(`${service}/vehicle/app/getPage`, call => applyQuery(getRows(call.world), call))

/**
 * Returns the other cars of the same series. `firstQueryType` 2 means the whole group, otherwise one store.
 * `secondQueryType` 2 means sold cars, otherwise cars for sale.
 */
on.post(`${service}/vehicle/getSameParagraphVehicle`, ({ world, params }) => {
  const { vehicleId, brandName, seriesName, firstQueryType, secondQueryType } = params
  // The store of the request has priority, then that of the stored car. If neither is known, the
  // comparison below is with NaN and matches no car, unless the whole group is asked for.
  const storeId = params.storeId ?? world.get(cars).find(({ id }) => id === Number(vehicleId))?.form.storeId
  // The car itself is left out. Without a `vehicleId` the comparison with NaN excludes nothing,
  // which suits a car that is not stored yet.
  const sameSeriesCars = world
    .get(cars)
    .filter(
      ({ id, form }) =>
        id !== Number(vehicleId) &&
        form.brandName === brandName &&
        form.seriesName === seriesName &&
        (Number(firstQueryType) === 2 || Number(form.storeId) === Number(storeId)),
    )
  // Both groups are needed whichever one is requested, because the response contains both counts.
  const carsForSale = sameSeriesCars.filter(isForSale)
  const soldCars = sameSeriesCars.filter(car => car.saleStatus === CarSaleStatus.sold)
  const requestedCars = Number(secondQueryType) === SameModelKind.sold ? soldCars : carsForSale
  const rows = requestedCars.map(car => toCarRow(world, car))
  // Takes the page out of its envelope, since the list must lie beside the two counts inside
  // `data`. `total` belongs to the requested group only.
  const { data: pageList, total } = getPage(rows, params).fields
  return envelope({
    data: { pageList, inStockCount: carsForSale.length, soldCount: soldCars.length },
    total,
  })
})

// Endpoints that load or change a single car

on.get(`${service}/vehicle/app/getDetails/{id}`, call =>
  addMissingFields('carDetail', toCarDetail(call, getCar(call, call.params.id))),
)

/** The form with which the user edits a car. */
on.get(`${service}/vehicle/app/getById/{id}`, call => {
  const { id, form } = getCar(call, call.params.id)
  // `id` follows the form, so the stored id wins. `modelConfigIsEntering` is true as soon as one
  // item is selected; a missing or empty list gives false.
  return addMissingFields('car', {
    ...form,
    id,
    modelConfigIsEntering: !!form.configs.configItemList?.length,
  })
})

on.post(`${service}/vehicle/app/saveVehicle`, call => {
  const { world, params } = call
  const form = params as CarForm
  // Called only for its error. It comes first, so an unknown store is rejected before a customer
  // or car is saved.
  getStore(call, form.storeId)
  if (form.id) {
    const car = getCar(call, form.id)
    // Must run before the form is replaced, otherwise both phone numbers would be the same. Edits
    // that leave the number alone don't save the customer again.
    if (form.customerInfo.phone !== car.form.customerInfo.phone) saveCustomer(world, form)
    // Replaces the form as a whole. `configs` and `moreInfo` are part of it and are lost if the
    // client leaves them out.
    car.form = form
    addLogEntry(call, car, '编辑车辆')
    return car.id
  }
  const allCars = world.get(cars)
  // A VIN may occur more than once over time: a car that left the stock can be bought again as a
  // new record. Only a car that is still waiting for or in stock blocks it. The check precedes
  // `saveCustomer`, so a refused car leaves no customer behind.
  if (allCars.some(car => car.form.vin === form.vin && car.stockStatus !== StockStatus.outOfStock)) {
    throw new ApiError('A0400', '该VIN码的车辆已在库存中')
  }
  saveCustomer(world, form)
  const car = createCar(world.nextId(), form, getNickname(call))
  // New cars go to the front of the list.
  allCars.unshift(car)
  return car.id
})

on.get(`${service}/vehicle/app/getMoreInfo/{id}`, call => {
  const { id, form } = getCar(call, call.params.id)
  // `moreInfo` is a stored request and can hold an `id` as the client sent it, so the id of the
  // car is set last.
  return addMissingFields('carMore', { ...form.moreInfo, id })
})
on.put(`${service}/vehicle/app/updateMoreInfo`, call => {
  const { productionDate } = call.params
  // `productionDate` is kept twice, inside `moreInfo` and directly in the form, so that code which
  // reads only the form finds it. A request without the date also clears the one in the form.
  Object.assign(getCar(call, call.params.id).form, { moreInfo: call.params, productionDate })
})

on.get(`${service}/modelConfig/getVehicleModelConfig/`, call => {
  const { id, modelId } = call.params
  // Without an id, as for a car still being entered, only the equipment of the model is used and
  // no item is selected.
  const configs = id ? getCar(call, id).form.configs : undefined
  return getModelEquipment(modelId, configs?.configItemList ?? [])
})
on.post(`${service}/modelConfig/saveModelConfig`, call => {
  const car = getCar(call, call.params.id)
  // Overwrites the previous selection completely instead of merging the items.
  car.form.configs = call.params
  addLogEntry(call, car, '编辑车辆配置')
})

// Changes of the status of a car

/** Changes the requested car and adds an entry to its log. The request has the id in `vehicleId` or in `id`. */
function changeCar(call: ApiCall, changes: Partial<Car>, logText: string): void {
  // `vehicleId` wins if both are present. Paths such as `returnStock` provide it, while
  // `putOffVehicle` provides `id`.
  const car = getCar(call, call.params.vehicleId ?? call.params.id)
  // The assignment is shallow: a nested object such as `form` replaces the old one entirely, so
  // callers must pass it complete.
  Object.assign(car, changes)
  addLogEntry(call, car, logText)
}

/** Puts a car into stock or out of stock. A car that leaves the stock is taken down from the online shop. */
function changeStockStatus(call: ApiCall): void {
  // Only the exact value "in" adds the car to the stock; any other or missing type takes it out.
  if (call.params.type === 'in') {
    changeCar(call, { stockStatus: StockStatus.inStock, enterStockDate: today() }, '车辆入库')
  } else {
    changeCar(call, { stockStatus: StockStatus.outOfStock, putOnStatus: 0 }, '车辆出库')
  }
}
on.post(`${service}/vehicle/quickInOutStock`, changeStockStatus)
on.post(`${service}/vehicle/inOutStock`, changeStockStatus)
// Unlike a regular entry into stock, this keeps the earlier `enterStockDate`. The car also stays
// out of the online shop if leaving the stock took it down.
on.put(`${service}/vehicle/{vehicleId}/returnStock`, call =>
  changeCar(call, { stockStatus: StockStatus.inStock }, '返回库存'),
)
on.post(`${service}/vehicle/scrapSet`, call => {
  // The value is stored as sent and its truthiness picks the log text: 1 logs 设置报废, 0 logs 取消报废.
  // Clients have to send 0 as a number, since the text "0" is truthy.
  const scrapStatus = call.params.status
  changeCar(call, { scrapStatus }, scrapStatus ? '设置报废' : '取消报废')
})
on.post(`${service}/Ecommerce/putOffVehicle/{id}`, call => changeCar(call, { putOnStatus: 0 }, '微店下架'))
/** Moves a car to another store. */
on.post(`${service}/vehicle/quickMoveStock`, call => {
  // The name comes from the stored store, not from the request, so id and name always fit
  // together. An unknown store throws before the car changes.
  const { id: storeId, name } = getStore(call, call.params.storeId)
  const { form } = getCar(call, call.params.vehicleId)
  // Copies the form with the two new fields, because `changeCar` would otherwise drop the rest of
  // it.
  changeCar(call, { form: { ...form, storeId, storeName: name } }, `移库至${name}`)
})
/** Sends a message to the staff who set prices, because a car has no price yet. */
on.post(`${service}/salePricing/vehicleId/{id}/apply`, call => {
  // Changes no status of the car. The request exists only as the message and the log entry, and
  // can be repeated.
  const car = getCar(call, call.params.id)
  const { name } = toCarRow(call.world, car)
  sendMessage(call.world, {
    pushMessageClass: MessageClass.cars,
    fb: MessageCode.pricingRequest,
    pid: car.id,
    title: '申请定价',
    longMessage: `${name} 待定价`,
    operator: getNickname(call),
  })
  addLogEntry(call, car, '申请定价')
})

// What is recorded about a car: log, costs, prices and remarks

on.get(`${service}/vehicleOperateLog/pageList`, call =>
  getPage(getCar(call, call.params.vehicleId).logs, call.params),
)
on.get(`${service}/vehicleCost/getByVehicleId/{id}/1`, call => {
  const { id: vehicleId, costs } = getCar(call, call.params.id)
  // Adds the id of the car to copies, so the stored costs stay as they are.
  return costs.map(cost => ({ ...cost, vehicleId }))
})
on.get(`${service}/salePricing/vehicleId/{id}/records`, call =>
  getCar(call, call.params.id).pricings.map(pricing => {
    // Approvals are found by the id of the pricing, not of the car, and only the first match is
    // used. A price without an approval gets an undefined `approvalId`. The type is an index as
    // well: 0 is 零售, 1 is 批售.
    const [approval] = findApprovals(call.world, ApprovalType.salePrice, pricing.id)
    return {
      ...pricing,
      approvalId: approval?.id,
      suggestedSellingTypeName: ['零售', '批售'][pricing.suggestedSellingType],
    }
  }),
)
on.get(`${service}/vehicleOverdueRemark/getList/{id}`, call => getCar(call, call.params.id).overdueRemarks)

// Checks before a car is saved

const [vinWithoutRisk, , vinWithAccident] = sampleVins

/** Returns whether the vehicle-history report of a car is free of risks. */
on.get(`${service}/vehicle/checkRiskReport`, ({ params }) => params.VIN === vinWithoutRisk)
// Only the third sample VIN has an accident, and only the first one passes `checkRiskReport`. Any
// other VIN therefore gets false from both checks. The parameter is spelled `VIN` in capitals
// here, unlike the field `vin` of the forms.
on.get(`${service}/vehicle/queryMajorAccident`, ({ params }) => ({
  isMajorAccident: params.VIN === vinWithAccident,
  orderNo: `R${params.VIN}`,
}))

on.get(`${service}/plateCover/templates/list`, () => [
  { id: 1, previewImageUrl: '/standin/picture/和远二手车.png' },
])
