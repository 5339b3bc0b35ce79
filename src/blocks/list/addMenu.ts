import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import type { MenuEntry } from './configurableList'

/** The forms for new records, by the permission that the user needs: menu text, icon and route. */
const forms = {
  'customer:add': ['新增客户', 'customer/003', '/manageCustomer/customerAdd/customerAdd'],
  'purchase_lead:add': ['新增采购线索', 'clue/001', '/manageClue/cluePurchaseAdd/cluePurchaseAdd'],
  'sale_lead:add': ['新增销售线索', 'clue/002', '/manageClue/clueSaleAdd/clueSaleAdd'],
  'ticket:add': ['新增评估工单', 'order/001', '/manageWorkOrder/assessAdd/assessAdd'],
  'vehicle:add': ['新增车辆', 'car/001', '/manageCar/carAdd/carAdd'],
  'purchaseorder:add': ['新增采购订单', 'order/001', '/manageOrder/orderPurchaseAdd/orderPurchaseAdd'],
  'saleorder:add': ['新增销售订单', 'order/002', '/manageOrder/orderSalesAdd/orderSalesAdd'],
} as const

/** Returns the menu entry that opens the form for a new record. */
const toMenuEntry = (permission: keyof typeof forms): MenuEntry => {
  const [text, icon, url] = forms[permission]
  return { text, icon: `app-icon/${icon}.png`, url }
}

/** Returns menu entries that open the forms for new records. Leaves out forms for which the user has no permission. */
export const getAddMenu = (...permissions: (keyof typeof forms)[]): MenuEntry[] =>
  permissions.filter(isHaveAuthority).map(toMenuEntry)

/** The add menu of customer lists. The screens themselves check the permission 'customer:add'. */
export const addCustomerMenu = [toMenuEntry('customer:add')]
