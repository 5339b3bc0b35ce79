import { searched } from '@/blocks/form/once'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ListViewQuery } from '@/common/api/types/common'
import type { OrderRow, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'

/** For `useSave({ once })` of a new order: those for its car. */
export const ordersLike =
  (getList: (query: ListViewQuery) => Promise<ResponseEnvelope<OrderRow[]>>) =>
  async (sent: PurchaseOrderForm | SaleOrderForm) => {
    const rows = await searched(getList, sent.vehicle?.vin, sent)
    return rows?.map(row => ({
      says: `${row.vehicleName ?? ''} ${row.code}`.trim(),
      by: row.createUser,
      at: row.createTime,
    }))
  }
