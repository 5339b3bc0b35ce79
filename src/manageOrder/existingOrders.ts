import { searchList } from '@/blocks/form/existingEntries'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ConfigurableListQuery } from '@/common/api/types/common'
import type { OrderRow, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'

/** For `useSave({ once })` of a new order: those for its car. */
export const ordersLike =
  (getList: (query: ConfigurableListQuery) => Promise<ResponseEnvelope<OrderRow[]>>) =>
  async (sent: PurchaseOrderForm | SaleOrderForm) => {
    const rows = await searchList(getList, sent.vehicle?.vin, sent)
    return rows?.map(row => ({
      summary: `${row.vehicleName ?? ''} ${row.code}`.trim(),
      author: row.createUser,
      time: row.createTime,
    }))
  }
