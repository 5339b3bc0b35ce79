import type { MenuEntry } from '@/blocks/listView'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'

const forms = {
  purchase: {
    perm: 'purchaseorder:add',
    text: '新增采购订单',
    icon: 'app-icon/order/001.png',
    url: '/manageOrder/orderPurchaseAdd/orderPurchaseAdd',
  },
  sales: {
    perm: 'saleorder:add',
    text: '新增销售订单',
    icon: 'app-icon/order/002.png',
    url: '/manageOrder/orderSalesAdd/orderSalesAdd',
  },
}

/** The orders of these kinds that the user may add. */
export const addMenu = (...kinds: (keyof typeof forms)[]): MenuEntry[] =>
  kinds.map(kind => forms[kind]).filter(({ perm }) => isHaveAuthority(perm))
