import type { ConfigItem } from '@/common/api/types/carDetectionManage'
import type { CarForm } from '@/common/api/types/carManage'
import { envelope, on, paged, Refusal, type Call } from '../api'
import { applyQuery } from '../listQuery'
import { approvalsOf } from '../records/approvals'
import { cars, newCar, type Car } from '../records/cars'
import { carDetail, carOf, carRow } from '../records/carViews'
import { keepCustomer } from '../records/customers'
import { areas } from '../records/dictionaries'
import { addListType, choices, field, options } from '../records/listViews'
import { whole } from '../records/forms'
import { logEntry, nicknameOf, now } from '../records/log'
import { tell } from '../records/messages'
import { brands, configurationOf, sampleVins, series } from '../records/models'
import { stores, type Store } from '../records/organisation'
import type { World } from '../world'

const service = 'erp-manage-vehicle'
const rows = (world: World) => world.of(cars).map(car => carRow(world, car))

function storeOf({ world }: Call, id: unknown): Store {
  const store = world.of(stores).find(it => it.id === Number(id))
  if (!store) throw new Refusal('A0400', '门店不存在')
  return store
}

/** What somebody did with a car goes into its log. */
function note(call: Call, car: Car, content: string) {
  car.logs.unshift(logEntry(call, content))
}

// Lists

const seriesByBrand = brands.map(({ id, name }) => ({
  value: id,
  label: name,
  children: series.filter(it => it.brandId === id).map(it => ({ value: it.id, label: it.name })),
}))

addListType('stock_manage', {
  module: 'vehicle',
  typeName: '库存车辆',
  rows,
  filters: [
    field('stockStatus', '库存状态', 'select', choices('待入库 在库 已出库')),
    field('saleStatus', '销售状态', 'radio', choices('未售 已售 已预订', 1)),
    field('pricingStatus', '定价状态', 'radio', choices('未定价 审批中 已定价')),
    field('putOnStatus', '微店', 'radio', choices('未上架 已上架')),
    field('regionStore', '大区门店', 'region_store_select'),
    field('brandModel', '品牌车型', 'brand_model_select'),
    field('seriesId', '车系', 'tree_multi_select', seriesByBrand),
    { ...field('suggestedSellingPrice', '零售价', 'input_range'), valueType: 'float', fieldUnit: '万' },
    { ...field('storageAge', '库龄', 'input_range'), valueType: 'integer', fieldUnit: '天' },
    field('vin', 'VIN码', 'input'),
    field('registrationDate', '注册日期', 'date_range'),
    field('purchaseDate', '采购日期', 'date'),
    field('createTime', '创建时间', 'date_time_range'),
    field('auctionTime', '竞拍场次', 'date_time'),
    field('exteriorColorId', '车身颜色', 'color_multi_select'),
    field('chairColor', '座椅颜色', 'color_select'),
    field('emissionStd', '排放标准', 'checkbox', options('PFBZ')),
    field('natureOfuse', '使用性质', 'multi_select', options('SYXZ')),
    field('certificateRecord', '产证变更', 'multi_select'),
    field('purchaseTypeSecond', '收购类型', 'any_option_cascader', options('CGLY')),
    field('plateCityId', '车牌所属地', 'tree_select', areas),
    field('sellerArea', '客户所在地', 'area_select'),
    field('storeArea', '所在地区', 'area_any_select'),
    field('remark', '备注', 'textarea'),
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

on.post(`${service}/vehicle/app/getPage`, call => applyQuery(rows(call.world), call))

/** Cars of the same series: of the whole group (2) or of one store (3), on sale (1) or sold (2). */
on.post(`${service}/vehicle/getSameParagraphVehicle`, ({ world, params }) => {
  const { vehicleId, brandName, seriesName, firstQueryType, secondQueryType } = params
  const storeId = params.storeId ?? world.of(cars).find(({ id }) => id === Number(vehicleId))?.form.storeId
  const same = world
    .of(cars)
    .filter(
      ({ id, form }) =>
        id !== Number(vehicleId) &&
        form.brandName === brandName &&
        form.seriesName === seriesName &&
        (Number(firstQueryType) === 2 || Number(form.storeId) === Number(storeId)),
    )
  const onSale = same.filter(car => car.stockStatus === 1 && car.saleStatus !== 2)
  const sold = same.filter(car => car.saleStatus === 2)
  const shown = (Number(secondQueryType) === 2 ? sold : onSale).map(car => carRow(world, car))
  const { data: pageList, total } = paged(shown, params).fields
  return envelope({ data: { pageList, inStockCount: onSale.length, soldCount: sold.length }, total })
})

// One car

on.get(`${service}/vehicle/app/getDetails/{id}`, call =>
  whole('carDetail', carDetail(call, carOf(call, call.params.id))),
)

on.get(`${service}/vehicle/app/getById/{id}`, call => {
  const { id, form } = carOf(call, call.params.id)
  return whole('car', { ...form, id, modelConfigIsEntering: !!form.configs.configItemList?.length })
})

on.post(`${service}/vehicle/app/saveVehicle`, call => {
  const { world, params } = call
  const form = params as CarForm
  storeOf(call, form.storeId)
  if (form.id) {
    const car = carOf(call, form.id)
    if (form.customerInfo.phone !== car.form.customerInfo.phone) keepCustomer(world, form)
    car.form = form
    note(call, car, '编辑车辆')
    return car.id
  }
  const all = world.of(cars)
  if (all.some(car => car.form.vin === form.vin && car.stockStatus < 2)) {
    throw new Refusal('A0400', '该VIN码的车辆已在库存中')
  }
  keepCustomer(world, form)
  const car = newCar(world.nextId(), form, nicknameOf(call))
  all.unshift(car)
  return car.id
})

on.get(`${service}/vehicle/app/getMoreInfo/{id}`, call => {
  const { id, form } = carOf(call, call.params.id)
  return whole('carMore', { ...form.moreInfo, id })
})
on.put(`${service}/vehicle/app/updateMoreInfo`, call => {
  const { productionDate } = call.params
  Object.assign(carOf(call, call.params.id).form, { moreInfo: call.params, productionDate })
})

/** What the car may have, with what it has ticked. */
on.get(`${service}/modelConfig/getVehicleModelConfig/`, call => {
  const { id, modelId } = call.params
  const chosen: ConfigItem[] = (id && carOf(call, id).form.configs.configItemList) || []
  const isCheck = (item: ConfigItem) =>
    chosen.some(it => it.modelConfigItemId === item.modelConfigItemId) ? 1 : 0
  return configurationOf(modelId).map(group => ({
    ...group,
    configTypeList: group.configTypeList.map(type => ({
      ...type,
      configItemList: type.configItemList.map(item => ({ ...item, isCheck: isCheck(item) })),
    })),
  }))
})
on.post(`${service}/modelConfig/saveModelConfig`, call => {
  const car = carOf(call, call.params.id)
  car.form.configs = call.params
  note(call, car, '编辑车辆配置')
})

// What is done with a car at a tap

function change(call: Call, state: Partial<Car>, content: string) {
  const car = carOf(call, call.params.vehicleId ?? call.params.id)
  Object.assign(car, state)
  note(call, car, content)
}

const moveInOrOut = (call: Call) =>
  call.params.type === 'in'
    ? change(call, { stockStatus: 1, enterStockDate: now().slice(0, 10) }, '车辆入库')
    : change(call, { stockStatus: 2, putOnStatus: 0 }, '车辆出库')
on.post(`${service}/vehicle/quickInOutStock`, moveInOrOut)
on.post(`${service}/vehicle/inOutStock`, moveInOrOut)
on.put(`${service}/vehicle/{vehicleId}/returnStock`, call => change(call, { stockStatus: 1 }, '返回库存'))
on.post(`${service}/vehicle/scrapSet`, call => {
  const scrapStatus = call.params.status
  change(call, { scrapStatus }, scrapStatus ? '设置报废' : '取消报废')
})
on.post(`${service}/Ecommerce/putOffVehicle/{id}`, call => change(call, { putOnStatus: 0 }, '微店下架'))
on.post(`${service}/vehicle/quickMoveStock`, call => {
  const { id: storeId, name } = storeOf(call, call.params.storeId)
  const { form } = carOf(call, call.params.vehicleId)
  change(call, { form: { ...form, storeId, storeName: name } }, `移库至${name}`)
})
/** Whoever may set prices is told that this car needs one. */
on.post(`${service}/salePricing/vehicleId/{id}/apply`, call => {
  const car = carOf(call, call.params.id)
  const { name } = carRow(call.world, car)
  const news = { title: '申请定价', longMessage: `${name} 待定价`, operator: nicknameOf(call) }
  tell(call.world, { pushMessageClass: 1, fb: 109, pid: car.id, ...news })
  note(call, car, '申请定价')
})

// Its records

on.get(`${service}/vehicleOperateLog/pageList`, call =>
  paged(carOf(call, call.params.vehicleId).logs, call.params),
)
on.get(`${service}/vehicleCost/getByVehicleId/{id}/1`, call => {
  const { id: vehicleId, costs } = carOf(call, call.params.id)
  return costs.map(cost => ({ ...cost, vehicleId }))
})
on.get(`${service}/salePricing/vehicleId/{id}/records`, call =>
  carOf(call, call.params.id).pricings.map(it => ({
    ...it,
    approvalId: approvalsOf(call.world, '02', it.id)[0]?.id,
    suggestedSellingTypeName: ['零售', '批售'][it.suggestedSellingType],
  })),
)
on.get(`${service}/vehicleOverdueRemark/getList/{id}`, call => carOf(call, call.params.id).overdueRemarks)

// Questions before a save

const [clean, , crashed] = sampleVins
/** Whether a report says that nothing is wrong with the car. */
on.get(`${service}/vehicle/checkRiskReport`, ({ params }) => params.VIN === clean)
on.get(`${service}/vehicle/queryMajorAccident`, ({ params }) => ({
  isMajorAccident: params.VIN === crashed,
  orderNo: `R${params.VIN}`,
}))

on.get(`${service}/plateCover/templates/list`, () => [
  { id: 1, previewImageUrl: '/standin/picture/和远二手车.png' },
])
