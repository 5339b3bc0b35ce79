import { searchList } from '@/blocks/form/existingEntries'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ConfigurableListQuery } from '@/common/api/types/common'
import type { OrderRow, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'

/**
 * Creates a function that finds the orders which already exist for a car. The form of a new order calls it if
 * a response was lost, so that the order isn't created twice.
 */
export function createOrderFinder(
  getList: (query: ConfigurableListQuery) => Promise<ResponseEnvelope<OrderRow[]>>,
) {
  return async (sentOrder: PurchaseOrderForm | SaleOrderForm) => {
    // Search for the VIN in the store of the sent order.
    const orders = await searchList(getList, sentOrder.vehicle?.vin, sentOrder)
    return orders?.map(order => ({
      summary: `${order.vehicleName ?? ''} ${order.code}`.trim(),
      author: order.createUser,
      time: order.createTime,
    }))
  }
}
