import { bookOnce, searched } from '@/blocks/form/once'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ListViewQuery } from '@/common/api/types/common'
import type { OrderRow, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'

/** A new order, found by its car. */
export const orderOnce = (
  order: PurchaseOrderForm | SaleOrderForm,
  getList: (query: ListViewQuery) => Promise<ResponseEnvelope<OrderRow[]>>,
) =>
  bookOnce({
    form: () => order,
    rows: () => searched(getList, order.vehicle?.vin, order),
    isIt: ({ vin }, { vehicle }) => vin === vehicle?.vin,
    says: ({ vehicleName = '', code }) => `${vehicleName} ${code}`,
  })
