import { searchList } from '@/blocks/form/existingEntries'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ConfigurableListQuery } from '@/common/api/types/common'
import type { OrderRow, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'

/** Creates the `findExisting` of a new order: it finds the orders that already exist for the same car. */
export function createOrderFinder(
  getList: (query: ConfigurableListQuery) => Promise<ResponseEnvelope<OrderRow[]>>,
) {
  return async (sentOrder: PurchaseOrderForm | SaleOrderForm) => {
    const orders = await searchList(getList, sentOrder.vehicle?.vin, sentOrder)
    return orders?.map(order => ({
      summary: `${order.vehicleName ?? ''} ${order.code}`.trim(),
      author: order.createUser,
      time: order.createTime,
    }))
  }
}
