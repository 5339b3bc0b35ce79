/*
 * Answers requests about purchase and sale orders: their lists, details, forms, logs, approvals
 * and returns. Orders, cars and approvals live in the shared world, and the shown names and states
 * are worked out from them on request. The row builders join an order with its car, store,
 * customer and payments; the list endpoints filter these rows, and the two order detail endpoints
 * start from the same row and replace or add fields. Rows give purchase and selling prices in 万,
 * those details in 元. A return is an approval filed under the car's id for a purchase, but under
 * the order's id for a sale.
 */
import { modelFields } from '@/blocks/brandModel'
import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import type { IncomeItem, Payment, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'
import { on, paged, Refusal, type Call } from '../api'
import { applyQuery } from '../listQuery'
import { approvals, approvalsOf, askFor, decide, needsApproval, type Approval } from '../records/approvals'
import { cars, spentOn, transferOf } from '../records/cars'
import { carPerms } from '../records/carViews'
import { nameOf } from '../records/dictionaries'
import { addListType, choices, field, options } from '../records/listViews'
import { logEntry, nicknameOf } from '../records/log'
import { heldPerms, regions, staff, stores } from '../records/organisation'
import {
  addPurchaseOrder,
  addSaleOrder,
  customers,
  keepCustomer,
  purchaseOrders,
  saleOrders,
  tickets,
  type PurchaseOrder,
  type SaleOrder,
} from '../records/trade'
import type { World } from '../world'
import { contractFields } from './contractPages'

const service = 'erp-manage-order'

/**
 * `Number` lets an id that arrives as text match the stored one. An id that matches nothing ends
 * in a refusal, so callers can use the result without a check.
 */
export function purchaseOrderOf({ world }: Call, id: unknown): PurchaseOrder {
  const order = world.of(purchaseOrders).find(it => it.id === Number(id))
  if (!order) throw new Refusal('A0400', '采购订单不存在')
  return order
}
export function saleOrderOf({ world }: Call, id: unknown): SaleOrder {
  const order = world.of(saleOrders).find(it => it.id === Number(id))
  if (!order) throw new Refusal('A0400', '销售订单不存在')
  return order
}

// What an order says, in 元

/** Exact to the cent. */
export const sum = (amounts: unknown[]) =>
  amounts.reduce<number>((total, amount) => total + Math.round(Number(amount || 0) * 100), 0) / 100
/**
 * Turns 元 into 万, so 125000 becomes 12.5. A missing or empty amount becomes 0.
 */
const inWan = (amount: unknown) => Number(amount || 0) / 10000

/** What a buyer pays: the price, the incomes beside it and the commission. */
export const totalOf = ({ form }: SaleOrder) =>
  sum([form.sellingPrice, form.commission, ...form.incomeCostItemList.map(it => it.amount)])

const carOf = (world: World, id: unknown) => world.of(cars).find(it => it.id === Number(id))

/** What a sale earns: all that its buyer pays, less the car's price and what was spent on it since. */
export function grossProfitOf(world: World, order: SaleOrder) {
  const car = carOf(world, order.form.vehicleId)
  // Without a car, both its price and the spending count as 0, and the profit would equal the
  // whole income. That is why `saleRows` shows a profit only if `car` is there.
  const spent = car ? spentOn(car) : []
  const totalCost = sum([car?.form.purchasePrice, ...spent.map(it => it.amount)])
  const totalIncome = totalOf(order)
  // Subtracting through `sum` works in whole cents: 0.3 less 0.1 is (30 - 10) / 100 = 0.2, where
  // plain subtraction gives 0.19999999999999998.
  return { totalIncome, totalCost, totalGrossProfit: sum([totalIncome, -totalCost]), car, spent }
}

/** How far the money of an order has come. */
export function paymentState(
  { payments, isPaid }: { payments: Payment[]; isPaid?: boolean },
  names: string[],
) {
  // One payment marked complete, or the order's own `isPaid`, settles the order. The amounts are
  // not compared with the price, so an order can count as settled with less than its price paid.
  const isComplete = isPaid || payments.some(it => Number(it.isComplete))
  // 0 means no payment, 1 some and 2 complete. The number is also the index into `names`, so a
  // list of names has to keep this order.
  const paymentStatus = isComplete ? 2 : payments.length ? 1 : 0
  return {
    paid: sum(payments.map(it => it.amount)),
    paymentStatus,
    paymentStatusName: names[paymentStatus],
  }
}
export const paidNames = ['未付款', '部分付款', '已付款']
export const collectedNames = ['未收款', '部分收款', '已收款']

/** The car as all records of orders show it: as it is in stock, or as the order describes it. */
function vehicleOf(world: World, form: Record<string, unknown>, carId: unknown, picture?: string) {
  const car = world.of(cars).find(it => it.id === Number(carId))
  // The car in stock wins over the order's description. Until a purchase has its car, `form`
  // supplies the details; callers that know only a car id pass an empty object.
  const it = car?.form ?? form
  const price = car?.pricings.find(pricing => pricing.status === 1)
  return {
    vehicleId: car?.id,
    vehicleName: it.brandName ? `${it.brandName}${it.seriesName} ${it.year}款 ${it.modelName}` : '',
    firstImage: car?.form.carImgList[0]?.url ?? picture,
    vin: it.vin,
    plate: it.plate,
    registrationDate: it.registrationDate,
    drivenDistance: Number(it.drivenDistance) || 0,
    purchaseType: it.purchaseType,
    suggestedSellingType: price?.suggestedSellingType,
  }
}

/**
 * An unknown store leaves the fields undefined instead of failing, as the region is looked up
 * through the store that was found.
 */
function placeOf(world: World, storeId: unknown) {
  const store = world.of(stores).find(it => it.id === Number(storeId))
  const region = world.of(regions).find(it => it.id === store?.regionId)
  return { storeId: store?.id, storeName: store?.name, regionId: region?.id, regionName: region?.name }
}

/**
 * The status of an approval starts at 1, so status 2 reads index 1, 已退车.
 */
const returnNames = ['退车审批中', '已退车', '退车被驳回']
/**
 * Takes the first approval of the list, so there is one result even if a return was asked for
 * several times. `businessId` is a car id for type 04 and an order id for type 05.
 */
const returnOf = (world: World, type: '04' | '05', businessId: unknown): Approval | undefined =>
  approvalsOf(world, type, businessId)[0]
const returnName = (it?: Approval) => it && returnNames[it.status - 1]

/** What both kinds of orders have in common. */
const common = (world: World, order: PurchaseOrder | SaleOrder) => ({
  ...placeOf(world, order.form.storeId),
  id: order.id,
  code: order.code,
  createTime: order.createTime,
  createUser: order.creator,
  customerId: world.of(customers).find(it => it.phone === order.form.customerInfo.phone)?.id,
  customerName: order.form.customerInfo.name,
  customerPhone: order.form.customerInfo.phone,
  approvalStatus: order.isCancelled ? 4 : order.approval,
})

// Lists

const purchaseRows = (world: World) =>
  world.of(purchaseOrders).map(order => {
    const { form, carId, ticketId } = order
    // A missing ticket gives an empty list, and `photo` is then undefined. The ticket's photo
    // shows only as long as the car in stock has no picture of its own.
    const [photo] = world.of(tickets).find(it => it.id === ticketId)?.form.carImgList ?? []
    return {
      ...vehicleOf(world, form, carId, photo?.url),
      ...common(world, order),
      ...paymentState(order, paidNames),
      purchaseType: form.purchaseType,
      purchaseTypeSecond: form.purchaseTypeSecond,
      purchaseDate: form.purchaseDate,
      purchasePrice: inWan(form.purchasePrice),
      purchaseReturnStatusName: returnName(returnOf(world, '04', carId)),
    }
  })

/**
 * `seesProfit` affects only `grossProfit`, which is null without it; the selling price is shown
 * either way.
 */
const saleRows = (world: World, seesProfit: boolean) =>
  world.of(saleOrders).map(order => {
    const { form } = order
    const { totalGrossProfit, car } = grossProfitOf(world, order)
    return {
      ...vehicleOf(world, form.vehicle ?? {}, form.vehicleId),
      ...common(world, order),
      ...paymentState(order, collectedNames),
      saleTypeSecond: form.saleTypeSecond,
      sellingDate: form.sellingDate,
      sellingPrice: inWan(form.sellingPrice),
      grossProfit: seesProfit && car ? totalGrossProfit : null,
      saleReturnStatusName: returnName(returnOf(world, '05', order.id)),
    }
  })

/**
 * The position of each name is its `approvalStatus`, from 0 to 4. The last is not the outcome of
 * an approval: `common` gives 4 for a cancelled order, whatever its approval was.
 */
const approvalStates = choices('未申请 审批中 已通过 已驳回 已取消')
const shared = [
  field('regionStore', '大区门店', 'region_store_select'),
  field('vin', 'VIN码', 'input'),
  field('createTime', '创建时间', 'date_time_range'),
]

// Columns and sorts name fields of `purchaseRows`, so a field renamed there has to be renamed here
// too. The view 待付款 combines approval 2 with payment status 0: granted, but without a payment so
// far.
addListType('purchase_order', {
  module: 'order',
  typeName: '采购订单',
  rows: purchaseRows,
  filters: [
    field('approvalStatus', '审批状态', 'select', approvalStates),
    field('paymentStatus', '付款状态', 'radio', choices(paidNames.join(' '))),
    field('purchaseTypeSecond', '收购类型', 'any_option_cascader', options('CGLY')),
    field('purchaseDate', '采购日期', 'date_range'),
    ...shared,
  ],
  columns: { purchaseDate: '采购日期', paymentStatusName: '付款状态' },
  sorts: { createTime: '创建时间', purchaseDate: '采购日期', purchasePrice: '采购价格' },
  views: {
    全部: {},
    待申请: { approvalStatus: '0' },
    审批中: { approvalStatus: '1' },
    待付款: { approvalStatus: '2', paymentStatus: '0' },
    已付款: { paymentStatus: '2' },
  },
  firstId: 300,
})
addListType('sale_order', {
  module: 'order',
  typeName: '销售订单',
  rows: world => saleRows(world, true),
  filters: [
    field('approvalStatus', '审批状态', 'select', approvalStates),
    field('paymentStatus', '收款状态', 'radio', choices(collectedNames.join(' '))),
    field('saleTypeSecond', '销售方式', 'any_option_cascader', options('XSFS')),
    field('sellingDate', '销售日期', 'date_range'),
    ...shared,
  ],
  columns: { sellingDate: '销售日期', paymentStatusName: '收款状态' },
  sorts: { createTime: '创建时间', sellingDate: '销售日期', sellingPrice: '销售价格' },
  views: {
    全部: {},
    待申请: { approvalStatus: '0' },
    审批中: { approvalStatus: '1' },
    待收款: { approvalStatus: '2', paymentStatus: '0' },
    已收款: { paymentStatus: '2' },
  },
  firstId: 320,
})

/**
 * Decides whether the user may see what a car cost. It covers the profit as well, because the
 * profit and the income together reveal the cost.
 */
const seesPrices = ({ world, userId }: Call) =>
  heldPerms(world, userId, ['common:purchase_price:view']).length > 0

on.post(`${service}/purchaseOrder/app/getPage`, call => applyQuery(purchaseRows(call.world), call))
on.post(`${service}/v1/saleOrders/app/pageList`, call =>
  applyQuery(saleRows(call.world, seesPrices(call)), call),
)

// One order

/** What can be done with an order: when it is new, once it was granted, and once its money has come. */
function permsOf(
  call: Call,
  order: PurchaseOrder | SaleOrder,
  kind: string,
  steps: [string, string, string],
) {
  // An order that waits for its approval, is cancelled or was returned offers no actions, whatever
  // its payments and contracts say.
  if (order.approval === 1 || order.isCancelled || order.isReturned) return []
  const isPaid = paymentState(order, []).paymentStatus === 2
  // Approval 0 and 3 both pick the first step, so a rejected order can be edited and applied for
  // again. A granted order picks the second step until its money is complete, then the third.
  const step = steps[order.approval !== 2 ? 0 : isPaid ? 2 : 1]
  const hasContract = contractFields(call.world, kind === 'saleorder' ? 2 : 1, order.id).contractStatus > 0
  const contract = 'contract:create contract:create:dealer contract:create:agent'
  // Splitting at the spaces gives single codes, which then get the kind as a prefix:
  // `payment:apply` of a purchase becomes `purchaseorder:payment:apply`.
  const codes = `${step} ${contract}${hasContract ? ' contract:cancel' : ''}`.split(' ')
  return heldPerms(
    call.world,
    call.userId,
    codes.map(code => `${kind}:${code}`),
  )
}

const transferNames = ['未过户', '已过户']
/**
 * Gives 1 or 0 because the result is both the status that is sent and the index into
 * `transferNames`. A missing car counts as not transferred. Type 1 is the transfer of the
 * purchase, type 2 that of the sale.
 */
const isTransferred = (world: World, carId: unknown, type: 1 | 2) => {
  const car = carOf(world, carId)
  return car && transferOf(car, type) ? 1 : 0
}
const staffOf = ({ world }: Call, id: unknown) => world.of(staff).find(it => it.id === Number(id))

on.get(`${service}/purchaseOrder/app/getDetails/{id}`, call => {
  const order = purchaseOrderOf(call, call.params.id)
  const { form } = order
  const { customerInfo: seller } = form
  // The return is looked up with the car's id, while the approval records and the contract below
  // use the order's id. Mixing them up would show the records of something else.
  const returned = returnOf(call.world, '04', order.carId)
  const keeper = staffOf(call, form.followerId)
  // The row comes first so that the fields after it win: a `purchasePrice` of 12.5 in the row
  // becomes 125000 here.
  return {
    ...purchaseRows(call.world).find(it => it.id === order.id),
    title: `${form.brandName ?? ''}${form.seriesName ?? ''}采购订单`,
    purchasePrice: Number(form.purchasePrice || 0),
    purchaseTypeName: nameOf('CGLY', form.purchaseTypeSecond),
    followUser: keeper?.nickname,
    followUserPhone: keeper?.mobile,
    customerWechatNumber: seller.wxNumber,
    customerAddress: addressOf(seller),
    idNumber: seller.idNumber,
    ...tradeIn(form),
    replaceSubsidy: form.replaceSubsidy,
    purchaseTransferStatus: isTransferred(call.world, order.carId, 1),
    purchaseTransferStatusName: transferNames[isTransferred(call.world, order.carId, 1)],
    isViewPurchaseRecord: returned ? 2 : 0,
    purchaseReturnReason: returned?.returned?.reason,
    materialImgList: form.materialImgList.map(({ url }, at) => ({ url, name: `资料${at + 1}` })),
    payList: order.payments,
    isShowApprovalRecord: approvalsOf(call.world, '01', order.id).length > 0,
    iconType: order.isReturned ? 1 : 0,
    ...contractFields(call.world, 1, order.id),
    perms: permsOf(call, order, 'purchaseorder', [
      'edit apply cancel',
      'payment:apply apply_payment',
      returned?.status === 1 ? 'apply_transfer' : 'apply_transfer apply_return',
    ]),
  }
})

on.get(`${service}/v1/saleOrders/{id}`, call => {
  const order = saleOrderOf(call, call.params.id)
  const { form } = order
  const { customerInfo: buyer, incomeCostItemList } = form
  const row = saleRows(call.world, seesPrices(call)).find(it => it.id === order.id)
  const returned = returnOf(call.world, '05', order.id)
  const car = call.world.of(cars).find(it => it.id === Number(form.vehicleId))
  const keeper = staffOf(call, form.followerId)
  // The order of the spreads matters: the row replaces raw fields of the form, and the fields
  // below replace those of the row, such as `sellingPrice` in 万 by the same price in 元. A missing
  // `transferType` becomes NaN and so has no name; `Number(null)` would be 0 and pick the first
  // name.
  return {
    ...form,
    ...row,
    customerInfo: undefined,
    title: `${row?.vehicleName ?? ''}销售订单`,
    sellerName: keeper?.nickname,
    sellerPhone: keeper?.mobile,
    transferTypeName: ['我方办理', '商户自办'][Number(form.transferType ?? NaN)],
    saleTypeName: nameOf('XSFS', form.saleType),
    saleTypeSecondName: nameOf('XSFS', form.saleTypeSecond),
    paymentType: Number(form.paymentType ?? 0),
    paymentTypeName: ['不限', '按揭', '全款'][Number(form.paymentType ?? 0)],
    sellingPrice: Number(form.sellingPrice || 0),
    incomeCostAmount: sum(incomeCostItemList.map((it: IncomeItem) => it.amount)),
    commission: Number(form.commission || 0),
    totalAmount: totalOf(order),
    estimatedGrossProfit: row?.grossProfit,
    customerWechatNumber: buyer.wxNumber,
    idNumber: buyer.idNumber,
    saleReturnReason: returned?.returned?.reason,
    saleTransferStatus: isTransferred(call.world, form.vehicleId, 2),
    saleTransferStatusName: transferNames[isTransferred(call.world, form.vehicleId, 2)],
    materialImgList: form.materialImgList.map(it => it.url),
    isShowApprovalRecord: approvalsOf(call.world, '03', order.id).length > 0,
    isShowPurchaseRecord: true,
    infoCompleted: Number(form.sellingPrice) && form.saleTypeSecond ? 1 : 0,
    iconType: order.isReturned ? 1 : 0,
    ...contractFields(call.world, 2, order.id),
    perms: [
      ...permsOf(call, order, 'saleorder', [
        'edit apply delete',
        'collection:apply apply_receive_payment',
        returned?.status === 1 ? 'apply_transfer' : 'apply_return apply_transfer',
      ]),
      ...(car ? carPerms(call, car).filter(it => it.startsWith('common:closing_case')) : []),
      ...(seesPrices(call) ? ['saleorder:query_grossprofit'] : []),
      ...(returned ? ['saleorder:query_apply_return', 'saleorder:query_apply_return_record'] : []),
      'saleorder:query_apply_transfer',
    ],
  }
})

/** The car that a seller takes in return. */
const tradeIn = (form: PurchaseOrderForm) => ({
  replaceVehicleName: [form.replaceBrandName, form.replaceSeriesName, form.replaceModelName].join(''),
  isOffsetPriceName: ['否', '是'][Number(form.isOffsetPrice ?? NaN)],
})

on.get(`${service}/v1/saleOrders/{id}/grossProfit`, call => {
  const { form } = saleOrderOf(call, call.params.id)
  // `car` and `spent` are taken out so that `totals` holds just the three sums and the whole car
  // is not sent along.
  const { car, spent, ...totals } = grossProfitOf(call.world, saleOrderOf(call, call.params.id))
  const seesCosts = seesPrices(call)
  // A line without parts has undefined `children`. Missing amounts count as 0, so an order without
  // a commission reads 0元.
  const line = (label = '', amounts: unknown[], children?: object[]) => ({
    ...{ label, value: `${sum(amounts)}元`, children },
  })
  // The kinds keep the order in which they first occur among the costs. Each becomes one line with
  // its total, and its single costs become the children.
  const kinds = [...new Set(spent.map(it => it.dicParentName))]
  // Cost and profit are masked together, because either one reveals the other beside the income.
  // With the right to see them, the spread of `false` adds nothing and the real totals stay.
  return {
    ...totals,
    ...(!seesCosts && { totalCost: '*', totalGrossProfit: '*' }),
    costList: seesCosts
      ? [
          line('采购价格', [car?.form.purchasePrice]),
          ...kinds.map(kind => {
            const items = spent.filter(it => it.dicParentName === kind)
            const parts = items.map(it => line(it.dicGroupName, [it.amount]))
            return line(
              kind,
              items.map(it => it.amount),
              parts,
            )
          }),
        ]
      : [],
    incomeList: [
      line('实际销售价格', [form.sellingPrice]),
      line('网拍佣金', [form.commission]),
      line(
        '衍生项目',
        form.incomeCostItemList.map(it => it.amount),
        form.incomeCostItemList.map(it => line(it.name, [it.amount])),
      ),
    ],
  }
})
on.get(`${service}/purchaseOrder/getSaleOrderPurchaseDetail/{id}`, ({ world, params }) => {
  // The id is that of a car, not of an order. Its purchase order may be missing; then the code and
  // the trade-in are left out, and the creation time comes from the car.
  const car = carOf(world, params.id)
  if (!car) throw new Refusal('A0400', '车辆不存在')
  const order = world.of(purchaseOrders).find(it => it.carId === car.id)
  const ticket = world.of(tickets).find(it => it.id === order?.ticketId)
  const { purchaseDate, purchaseTypeSecond, purchasePrice } = car.form
  // The `&&` passes on a missing valuation as it is, where `inWan` alone would turn it into a
  // price of 0.
  return {
    ...vehicleOf(world, {}, car.id),
    ...(order && { ...tradeIn(order.form), code: order.code }),
    createTime: order?.createTime ?? car.createTime,
    purchaseDate,
    purchaseTypeName: nameOf('CGLY', purchaseTypeSecond),
    valuationPrice: ticket?.valuationPrice && inWan(ticket.valuationPrice),
    purchasePrice: inWan(purchasePrice),
  }
})

/**
 * `join` writes nothing for null or undefined, so missing parts leave no stray words in the
 * address.
 */
const addressOf = ({ provinceName, cityName, areaName, detailAddress }: Record<string, unknown>) =>
  [provinceName, cityName, areaName, detailAddress].join('')

// Its form

/** The papers that a purchase leaves behind. */
on.get('erp-manage-config/configFile/getByFormCode/purchase_order', () => {
  // The code serves as the id too. A place is optional unless `required` is given, and only
  // `attach` goes without a background picture.
  const place = (code: string, name: string, required = 0) => {
    const background = code === 'attach' ? '' : `/standin/picture/paper/${name}.jpg`
    return { id: code, code, name, typeCode: 'material', formCode: 'purchase_order', required, background }
  }
  return [
    place('id_card_front', '身份证正面', 1),
    place('id_card_back', '身份证反面'),
    place('bank_card', '银行卡'),
    place('attach', '更多照片'),
  ]
})

on.get(`${service}/purchaseOrder/getEditById/{id}`, call => {
  const { form, carId } = purchaseOrderOf(call, call.params.id)
  // `vehicleId` is taken out here so that it can go back as `vehicle.id`.
  const { vehicleId, firstImage, ...vehicle } = vehicleOf(call.world, form, carId)
  // What was changed of the car in stock shows in its order too.
  const stocked = carOf(call.world, carId)?.form
  // The model comes wholly from the car or wholly from the order, not mixed field by field. A
  // field that is empty on the car stays empty even if the order has a value.
  const model = Object.fromEntries(modelFields.map(field => [field, (stocked ?? form)[field]]))
  const car = { ...model, firstImage, ...vehicle }
  // The order's form comes first, so that the present details of the car replace what the order
  // says about it.
  return { ...form, ...car, ...placeOf(call.world, form.storeId), vehicle: { ...car, id: vehicleId } }
})
on.post(`${service}/purchaseOrder/add`, call => addPurchaseOrder(call, call.params as PurchaseOrderForm).id)
on.post(`${service}/purchaseOrder/update`, call => {
  const order = purchaseOrderOf(call, call.params.id)
  // Replaces the whole form, so a field left out of the request is lost. What lies beside the
  // form, such as `carId`, payments and logs, stays.
  order.form = call.params as PurchaseOrderForm
  keepCustomer(call.world, order.form.customerInfo)
  order.logs.unshift(logEntry(call, '编辑订单'))
  // The car in stock was bought as the order says.
  const car = call.world.of(cars).find(it => it.id === order.carId)
  // An order without a car in stock has nothing more to bring up to date.
  if (car) {
    const { vin, purchasePrice, purchaseDate, purchaseType, purchaseTypeSecond } = order.form
    const model = Object.fromEntries(modelFields.map(field => [field, order.form[field]]))
    // Changes the car's form in place, so fields outside these two groups stay. `Object.assign`
    // copies undefined as well: a model field missing from the request empties that of the car.
    Object.assign(car.form, model, {
      ...{ vin, purchasePrice, purchaseDate, purchaseType, purchaseTypeSecond },
    })
  }
})
on.put(`${service}/purchaseOrder/{id}/cancelOrder`, call => {
  const order = purchaseOrderOf(call, call.params.id)
  // The order stays in the records. The flag alone makes `common` report status 4 and `permsOf`
  // offer no actions.
  order.isCancelled = true
  order.logs.unshift(logEntry(call, '取消订单'))
})

on.get(`${service}/v1/saleOrders/{id}/formDetail`, call => {
  const order = saleOrderOf(call, call.params.id)
  const { form } = order
  const { vehicleId, vehicleName, ...vehicle } = vehicleOf(call.world, {}, form.vehicleId)
  // The vehicle counts as replaceable only while `approval` is 0; a pending, granted or rejected
  // approval gives 0 here.
  return {
    ...form,
    ...placeOf(call.world, form.storeId),
    vehicle: { ...vehicle, ...placeOf(call.world, form.storeId), id: vehicleId, name: vehicleName },
    replaceableVehicle: order.approval ? 0 : 1,
    jchSaleOrder: 0,
  }
})
on.post(`${service}/v1/saleOrders/save`, call => {
  const form = call.params as SaleOrderForm
  // A form without an id creates an order and ends here. Both ways return the id of the order.
  if (!form.id) return addSaleOrder(call, form).id
  const order = saleOrderOf(call, form.id)
  // Leaves a car with `saleStatus` 2 untouched and ignores an id without a car, so an order can
  // also be saved without a vehicle.
  const set = (id: unknown, saleStatus: 1 | 3) => {
    const car = call.world.of(cars).find(it => it.id === Number(id))
    if (car && car.saleStatus !== 2) car.saleStatus = saleStatus
  }
  // Releases the old car before taking the new one. If both are the same car, 1 and then 3 leaves
  // it taken, while the reverse would leave it released. This has to happen before `order.form` is
  // replaced, as only the old form knows the old car.
  set(order.form.vehicleId, 1)
  set(form.vehicleId, 3)
  order.form = form
  keepCustomer(call.world, form.customerInfo)
  order.logs.unshift(logEntry(call, '编辑订单'))
  return order.id
})
on.delete(`${service}/v1/saleOrders/{id}`, call => {
  const order = saleOrderOf(call, call.params.id)
  // Deleting only sets the flag, so the order and its log can still be opened by id.
  order.isCancelled = true
  order.logs.unshift(logEntry(call, '取消订单'))
  const car = call.world.of(cars).find(it => it.id === Number(order.form.vehicleId))
  if (car) car.saleStatus = 1
})

// Its lists

on.get(`${service}/purchaseOrderLog/pageList`, call =>
  paged(purchaseOrderOf(call, call.params.purchaseOrderId).logs, call.params),
)
on.get(`${service}/v1/saleOrderLogs/pageList`, call =>
  paged(saleOrderOf(call, call.params.saleOrderId).logs, call.params),
)
/**
 * Only the two kinds of returns have a title; it is undefined for approvals of orders.
 * `approvalInfo` is null as long as there is no approver.
 */
const approvalRow = (call: Call, it: Approval) => ({
  id: it.id,
  title: { '04': '采购退车', '05': '销售退车' }[it.type as string],
  status: it.status,
  statusName: ['审批中', '已通过', '已驳回'][it.status - 1],
  applyUsername: nicknameOf(call, it.applyUserId),
  applyTime: it.applyTime,
  applyRemark: it.applyRemark,
  approvalInfo: it.approverId
    ? {
        approvalUsername: nicknameOf(call, it.approverId),
        approvalUserRoleName: '总经理',
        approvalUserManageType: '集团',
        approvalTime: it.approvalTime,
        approvalRemark: it.approvalRemark,
      }
    : null,
})
const approvalLists = {
  approvalPurchaseOrders: '01',
  approvalSaleOrders: '03',
  approvalPurchaseReturn: '04',
  approvalSaleReturn: '05',
} as const
// The four lists differ only in path and type. The id they expect is the one the approval was
// filed under: the car's id for type 04, the order's id for the others.
for (const [path, type] of Object.entries(approvalLists)) {
  on.post(`erp-manage-approval/v1/approvalRecords/${path}/{id}`, call =>
    approvalsOf(call.world, type, call.params.id).map(it => approvalRow(call, it)),
  )
}

/** What the approval of an order asks for, and the verdict. */
on.post('erp-manage-approval/v1/approvalBusinesses/apply', call => {
  const { businessType, businessId, remark } = call.params
  askFor(call, businessType, businessId, remark)
})
on.post('erp-manage-approval/v1/approvalBusinesses/review', call => {
  const { id, optype, remark } = call.params
  const approval = call.world.of(approvals).find(it => it.id === Number(id))
  // Only status 1 can still be decided, so a second verdict is refused. The optional chaining
  // makes an unknown id end in the same refusal.
  if (approval?.status !== 1) throw new Refusal('A0400', '该审批已处理')
  // An `optype` of 1 gives status 2, granted. Every other value, even a missing one, gives 3,
  // rejected.
  decide(call, approval, Number(optype) === 1 ? 2 : 3, remark)
})

// Contracts

/** The contract service knows who may sign. */
on.post(`${service}/contractAccount/saveUserAccount`, ({ params }) => {
  // Only checks that both fields are filled. Nothing is stored.
  if (!params.account || !params.name) throw new Refusal('A0400', '请完善签署人信息')
})

// Returns

function returnDetail(call: Call, returned?: Approval) {
  // `defaulting` is taken out because it goes back as a name. Without a return the form is empty,
  // and the result still tells whether a new one needs approval.
  const { defaulting, ...form } = returned?.returned ?? ({} as Partial<PurchaseReturnForm>)
  return {
    ...form,
    defaultingName: ['', '买方', '卖方'][Number(defaulting ?? 0)],
    returnTypeName: returned && '整车退回',
    isNeedApproval: needsApproval(call),
  }
}

on.get('erp-manage-vehicle/purchaseReturn/app/getDetails/{id}', call => {
  const car = call.world.of(cars).find(it => it.id === Number(call.params.id))
  if (!car) throw new Refusal('A0400', '车辆不存在')
  const returned = returnOf(call.world, '04', car.id)
  const { purchasePrice, purchaseDate, purchaseTypeSecond, storeId } = car.form
  return {
    ...vehicleOf(call.world, {}, car.id),
    ...placeOf(call.world, storeId),
    ...{ purchasePrice, purchaseDate, purchaseTypeName: nameOf('CGLY', purchaseTypeSecond) },
    followUser: car.createUser,
    purchaseReturnStatusName: returnName(returned),
    ...returnDetail(call, returned),
  }
})
on.post('erp-manage-vehicle/purchaseReturn/app/purchaseReturn', call => {
  const form = call.params as PurchaseReturnForm
  // Files the return under the car's id, which is where `returnOf` looks for type 04.
  askFor(call, '04', form.vehicleId, form.reason, form)
})

on.get('erp-manage-vehicle/saleReturn/vehicle/{id}', call => {
  // The id is that of a sale order, although the path speaks of a vehicle. The car is then found
  // through the order's form.
  const order = saleOrderOf(call, call.params.id)
  const { form } = order
  const returned = returnOf(call.world, '05', order.id)
  const car = call.world.of(cars).find(it => it.id === Number(form.vehicleId))
  return {
    ...vehicleOf(call.world, {}, form.vehicleId),
    ...placeOf(call.world, form.storeId),
    closingTheDealUser: form.customerInfo.name,
    closingTheDealRemark: form.remark,
    sellingPrice: Number(form.sellingPrice || 0),
    sellingDate: form.sellingDate,
    transferTypeName: ['我方办理', '商户自办'][Number(form.transferType ?? NaN)],
    saleTypeName: nameOf('XSFS', form.saleTypeSecond),
    saleReturnStatusName: returnName(returned),
    totalAmount: totalOf(order),
    totalGeneralCost: sum(car?.costs.flatMap(it => it.item.map(({ amount }) => amount)) ?? []),
    totalDerivedCost: 0,
    totalDerivedIncome: sum(form.incomeCostItemList.map(it => it.amount)),
    ...returnDetail(call, returned),
  }
})
on.post('erp-manage-vehicle/saleReturn/save', call => {
  const form = call.params as PurchaseReturnForm & { saleOrderId: unknown }
  // Files the return under the sale order's id. With the car's id, the sale's row and details
  // would not find it.
  askFor(call, '05', form.saleOrderId, form.reason, form)
})

// Loans
