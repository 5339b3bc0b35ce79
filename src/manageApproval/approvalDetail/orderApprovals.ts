import { createTradeInInfoRows } from '@/blocks/car/carInfoRows'
import type { InfoRow } from '@/blocks/record/InfoRows.vue'
import type { ApprovalDetail, ContractBreach } from '@/common/api/types/approvalManage'
import { createCopyAction } from '@/common/helpers/copyText'
import { orDash } from '@/components/cards/format'
import type { Page } from '@/runtime'

type DocumentType = '01' | '02' | '03' | '04' | '05'

/** What an approval shows of its document beside what all of them have. */
interface DocumentView {
  /** In the card of the car: what is to be decided about. */
  figures: InfoRow[]
  /** In the card of the application. */
  number?: InfoRow
  remark: string
  /** Ends that card. */
  more?: InfoRow[]
  breach?: ContractBreach | null
  /** The cards below it. */
  cards?: { title?: string; rows: InfoRow[] }[]
  /** The title of its photos, all of them shown. */
  photos?: string
}

const yuan = (label: string, amount: unknown, isHighlighted = false): InfoRow => [
  label,
  orDash(amount, '元'),
  { isHighlighted },
]

/** A number that can be taken along. */
export const numberRow = (label: string, number?: string): InfoRow => [
  label,
  number,
  createCopyAction(number),
]

const purchase = (record: ApprovalDetail): DocumentView => ({
  figures: [yuan('估价金额', record.valuationPrice), yuan('采购价格', record.purchasePrice, true)],
  number: numberRow('采购单编号', record.purchaseOrderCode),
  remark: '备注',
  cards: [
    {
      rows: [['收购类型', record.purchaseTypeName], ...createTradeInInfoRows(record)],
    },
  ],
  photos: '采购订单资料图片',
})

const amounts = (record: ApprovalDetail) => [
  yuan('车辆价格', record.sellingPrice),
  yuan('衍生项目', record.incomeCostAmount),
  yuan('拍卖佣金', record.commission),
]
const saleMode = (record: ApprovalDetail): InfoRow => [
  '销售方式',
  `${orDash(record.saleTypeName)} ${orDash(record.saleTypeSecondName)}`,
]
const incomes = ({ incomeCostItemList: items }: ApprovalDetail) =>
  items?.length ? [{ title: '衍生收入项目', rows: items.map(it => yuan(it.name, it.amount)) }] : []

const profitOf = (record: ApprovalDetail, page: Page, value: unknown): InfoRow => [
  '毛利预估',
  value,
  {
    actionText: !!record.saleOrderId && '查看明细',
    onAction: () =>
      page.open('/manageOrder/orderSalesGrossProfitDetail/orderSalesGrossProfitDetail', {
        id: record.saleOrderId,
      }),
  },
]
const purchaseOf = (record: ApprovalDetail, page: Page): InfoRow => [
  '采购记录',
  false,
  {
    actionText: '立即查看',
    onAction: () =>
      record.vehicleId &&
      page.open('/manageOrder/orderSalesPurchaseInfo/orderSalesPurchaseInfo', { id: record.vehicleId }),
  },
]

export const documents: Record<DocumentType, (record: ApprovalDetail, page: Page) => DocumentView> = {
  '01': purchase,
  '02': (record, page) => ({
    figures: [
      purchaseOf(record, page),
      yuan('零售价', record.suggestedSellingPrice),
      yuan('起拍价', record.startingPrice),
      yuan('保留价', record.reservePrice),
      yuan('经理限价', record.managerLimitPrice),
      yuan('顾问限价', record.consultantLimitPrice),
      yuan('贷款特惠价', record.specialLoanPrice),
      ['建议销售方式', record.suggestedSellingTypeName],
    ],
    remark: '备注',
  }),
  '03': (record, page) => ({
    figures: [
      ...amounts(record),
      ...(record.saleOrderId ? [profitOf(record, page, false)] : []),
      purchaseOf(record, page),
    ],
    number: numberRow('销售单编号', record.saleOrderCode),
    remark: '备注',
    more: [['过户方式', record.transferTypeName], saleMode(record), ['收款方式', record.paymentTypeName]],
    cards: incomes(record),
    photos: '销售审批资料图片',
  }),
  '04': record => ({
    ...purchase(record),
    breach: record.purchaseReturnInfo,
    remark: '退车原因',
    photos: '采购退车审批资料图片',
  }),
  '05': (record, page) => ({
    figures: [
      ...amounts(record),
      yuan('订单总金额：', record.totalAmount, true),
      profitOf(record, page, orDash(record.estimatedGrossProfit, '元')),
      ...(record.isShowPurchaseRecord ? [purchaseOf(record, page)] : []),
    ],
    breach: record.vehicleSaleReturnDTO,
    number: numberRow('销售单编号', record.saleOrderCode),
    remark: '退车原因',
    cards: [
      { rows: [['备注：', record.remark]] },
      {
        rows: [['过户类型', record.transferTypeName], saleMode(record), ['付款方式', record.paymentTypeName]],
      },
      ...incomes(record),
    ],
    photos: '销售退车审批资料图片',
  }),
}
