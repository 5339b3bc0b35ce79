import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import type { MenuEntry } from './configurableList'

/** The forms for new records, by the right that each of them needs. */
const forms = {
  'customer:add': ['新增客户', 'customer/003', '/manageCustomer/customerAdd/customerAdd'],
  'purchase_lead:add': ['新增采购线索', 'clue/001', '/manageClue/cluePurchaseAdd/cluePurchaseAdd'],
  'sale_lead:add': ['新增销售线索', 'clue/002', '/manageClue/clueSaleAdd/clueSaleAdd'],
  'ticket:add': ['新增评估工单', 'order/001', '/manageWorkOrder/assessAdd/assessAdd'],
  'vehicle:add': ['新增车辆', 'car/001', '/manageCar/carAdd/carAdd'],
  'purchaseorder:add': ['新增采购订单', 'order/001', '/manageOrder/orderPurchaseAdd/orderPurchaseAdd'],
  'saleorder:add': ['新增销售订单', 'order/002', '/manageOrder/orderSalesAdd/orderSalesAdd'],
} as const

const entryOf = (right: keyof typeof forms): MenuEntry => {
  const [text, icon, url] = forms[right]
  return { text, icon: `app-icon/${icon}.png`, url }
}

/** Those that the user may fill in. */
export const getAddMenu = (...rights: (keyof typeof forms)[]): MenuEntry[] =>
  rights.filter(isHaveAuthority).map(entryOf)

/** Customers are added without a right of its own from their lists. */
export const addCustomerMenu = [entryOf('customer:add')]
