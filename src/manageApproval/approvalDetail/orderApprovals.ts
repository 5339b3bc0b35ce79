import { createTradeInInfoRows } from '@/blocks/car/carInfoRows'
import type { InfoRow } from '@/blocks/record/InfoRows.vue'
import {
  ApprovalType,
  type ApprovalDetail,
  type ApprovalDetailByType,
  type PurchaseOrderApproval,
  type PurchaseReturnApproval,
  type SaleOrderApproval,
  type SalePriceApproval,
  type SaleReturnApproval,
} from '@/common/api/types/approvalManage'
import type { ContractBreach } from '@/common/api/types/orderManage'
import { createCopyAction } from '@/common/helpers/copyText'
import { orDash } from '@/components/cards/format'
import type { Page } from '@/runtime'

/** What a reviewer sees of an order, a sale price or a return, apart from the parts that all of them have. */
interface OrderApprovalContent {
  /** Rows in the card of the car, mostly the prices to approve. */
  carRows: InfoRow[]
  /** The row with the number of the order, in the card of the application. */
  orderNumberRow?: InfoRow
  /** The label of the applicant's remark. */
  remarkLabel: string
  /** The last rows in the card of the application. */
  extraRows?: InfoRow[]
  contractBreach?: ContractBreach | null
  /** Further cards below the card of the application. */
  cards?: { title?: string; rows: InfoRow[] }[]
  /** The title of the screen that shows all photos of documents. Without it, no photos are shown. */
  photosTitle?: string
}

/** Hides the text of a row, so that only its label and its button are shown. An empty text is shown as "-". */
const hiddenText = false

/** Creates the row of an amount in 元. */
const createAmountRow = (
  label: string,
  amount: unknown,
  { isHighlighted } = { isHighlighted: false },
): InfoRow => [label, orDash(amount, '元'), { isHighlighted }]

/** Creates the row of a number that the user can copy. */
export const createNumberRow = (label: string, number?: string): InfoRow => [
  label,
  number,
  createCopyAction(number),
]

/** Creates the rows of the amounts that make up the total of a sales order. */
const createSaleAmountRows = (record: SaleOrderApproval) => [
  createAmountRow('车辆价格', record.sellingPrice),
  createAmountRow('衍生项目', record.incomeCostAmount),
  createAmountRow('拍卖佣金', record.commission),
]

const createSaleTypeRow = (record: SaleOrderApproval): InfoRow => [
  '销售方式',
  `${orDash(record.saleTypeName)} ${orDash(record.saleTypeSecondName)}`,
]

/** Creates the card that lists the extra income of a sale. Returns an empty list if there is none. */
function createExtraIncomeCards({ incomeCostItemList: incomes }: SaleOrderApproval) {
  if (!incomes?.length) return []
  return [{ title: '衍生收入项目', rows: incomes.map(({ name, amount }) => createAmountRow(name, amount)) }]
}

/** Creates the row of the estimated gross profit, with a button that opens its calculation. */
function createGrossProfitRow(record: SaleOrderApproval, page: Page, grossProfit: unknown): InfoRow {
  const { saleOrderId } = record
  const route = '/manageOrder/orderSalesGrossProfitDetail/orderSalesGrossProfitDetail'
  const openGrossProfit = () => page.open(route, { id: saleOrderId })
  return ['毛利预估', grossProfit, { actionText: !!saleOrderId && '查看明细', onAction: openGrossProfit }]
}

/** Creates the row with a button that shows how the car was purchased. */
function createPurchaseRecordRow({ vehicleId }: ApprovalDetail, page: Page): InfoRow {
  const route = '/manageOrder/orderSalesPurchaseInfo/orderSalesPurchaseInfo'
  const openPurchaseRecord = () => vehicleId && page.open(route, { id: vehicleId })
  return ['采购记录', hiddenText, { actionText: '立即查看', onAction: openPurchaseRecord }]
}

/** Returns what a reviewer sees of a purchase order, besides the car and the applicant. */
const getPurchaseOrderContent = (record: PurchaseOrderApproval): OrderApprovalContent => ({
  carRows: [
    createAmountRow('估价金额', record.valuationPrice),
    createAmountRow('采购价格', record.purchasePrice, { isHighlighted: true }),
  ],
  orderNumberRow: createNumberRow('采购单编号', record.purchaseOrderCode),
  remarkLabel: '备注',
  cards: [{ rows: [['收购类型', record.purchaseTypeName], ...createTradeInInfoRows(record)] }],
  photosTitle: '采购订单资料图片',
})

/** Returns what a reviewer sees when a purchased car shall be returned to its seller. */
const getPurchaseReturnContent = (record: PurchaseReturnApproval): OrderApprovalContent => ({
  ...getPurchaseOrderContent(record),
  contractBreach: record.purchaseReturnInfo,
  remarkLabel: '退车原因',
  photosTitle: '采购退车审批资料图片',
})

/** Returns the prices that a reviewer must approve before a car is offered. */
const getSalePriceContent = (record: SalePriceApproval, page: Page): OrderApprovalContent => ({
  carRows: [
    createPurchaseRecordRow(record, page),
    createAmountRow('零售价', record.suggestedSellingPrice),
    createAmountRow('起拍价', record.startingPrice),
    createAmountRow('保留价', record.reservePrice),
    createAmountRow('经理限价', record.managerLimitPrice),
    createAmountRow('顾问限价', record.consultantLimitPrice),
    createAmountRow('贷款特惠价', record.specialLoanPrice),
    ['建议销售方式', record.suggestedSellingTypeName],
  ],
  remarkLabel: '备注',
})

/** Returns what a reviewer sees of a sales order, besides the car and the applicant. */
const getSaleOrderContent = (record: SaleOrderApproval, page: Page): OrderApprovalContent => ({
  carRows: [
    ...createSaleAmountRows(record),
    ...(record.saleOrderId ? [createGrossProfitRow(record, page, hiddenText)] : []),
    createPurchaseRecordRow(record, page),
  ],
  orderNumberRow: createNumberRow('销售单编号', record.saleOrderCode),
  remarkLabel: '备注',
  extraRows: [
    ['过户方式', record.transferTypeName],
    createSaleTypeRow(record),
    ['收款方式', record.paymentTypeName],
  ],
  cards: createExtraIncomeCards(record),
  photosTitle: '销售审批资料图片',
})

/** Returns what a reviewer sees when the buyer of a car wants to return it. */
const getSaleReturnContent = (record: SaleReturnApproval, page: Page): OrderApprovalContent => ({
  carRows: [
    ...createSaleAmountRows(record),
    createAmountRow('订单总金额：', record.totalAmount, { isHighlighted: true }),
    createGrossProfitRow(record, page, orDash(record.estimatedGrossProfit, '元')),
    ...(record.isShowPurchaseRecord ? [createPurchaseRecordRow(record, page)] : []),
  ],
  contractBreach: record.vehicleSaleReturnDTO,
  orderNumberRow: createNumberRow('销售单编号', record.saleOrderCode),
  remarkLabel: '退车原因',
  cards: [
    { rows: [['备注：', record.remark]] },
    {
      rows: [
        ['过户类型', record.transferTypeName],
        createSaleTypeRow(record),
        ['付款方式', record.paymentTypeName],
      ],
    },
    ...createExtraIncomeCards(record),
  ],
  photosTitle: '销售退车审批资料图片',
})

/** The types of approvals for orders, sale prices and returns. */
export type OrderApprovalType = Exclude<
  ApprovalType,
  | typeof ApprovalType.purchaseLeadDefeat
  | typeof ApprovalType.ticketDefeat
  | typeof ApprovalType.saleLeadDefeat
>

export const orderApprovalContents: {
  [Type in OrderApprovalType]: (record: ApprovalDetailByType[Type], page: Page) => OrderApprovalContent
} = {
  [ApprovalType.purchaseOrder]: getPurchaseOrderContent,
  [ApprovalType.salePrice]: getSalePriceContent,
  [ApprovalType.saleOrder]: getSaleOrderContent,
  [ApprovalType.purchaseReturn]: getPurchaseReturnContent,
  [ApprovalType.saleReturn]: getSaleReturnContent,
}
