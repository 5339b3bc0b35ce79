/*
 * Checks the labelled amounts that orderApprovalContents puts into the rows of the car, for three
 * types of approval. Each case passes a partial record to the function of its type.
 */
import { expect, test } from 'vitest'
import { ApprovalType } from '@/common/api/types/approvalManage'
import { runOnPage } from '../../../tests/runOnPage'
import { orderApprovalContents, type OrderApprovalType } from './orderApprovals'

const sale = { sellingPrice: 148000, incomeCostAmount: 1200, commission: 800, totalAmount: 150000 }
const saleAmounts = { 车辆价格: '148000元', 衍生项目: '1200元', 拍卖佣金: '800元' }

test.each<[string, OrderApprovalType, object, object]>([
  [
    'purchase order',
    ApprovalType.purchaseOrder,
    { valuationPrice: 126000, purchasePrice: 128000 },
    { 估价金额: '126000元', 采购价格: '128000元' },
  ],
  ['sales order', ApprovalType.saleOrder, sale, saleAmounts],
  ['return of a sold car', ApprovalType.saleReturn, sale, { ...saleAmounts, '订单总金额：': '150000元' }],
])('a reviewer sees the amounts of a %s under their names', (_, type, record, expectedAmounts) => {
  const { page } = runOnPage(() => {})
  const { carRows } = orderApprovalContents[type](record as never, page)
  // Object.fromEntries takes label and text of a row and ignores its options. toMatchObject allows
  // further rows, such as 采购记录.
  expect(Object.fromEntries(carRows)).toMatchObject(expectedAmounts)
})
