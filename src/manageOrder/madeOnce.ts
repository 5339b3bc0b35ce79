import { pageSize } from '@/blocks/pagedList'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ListViewQuery } from '@/common/api/types/common'
import type { OrderRow, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'
import type { Id } from '@/store'

/**
 * The save of a new order. When its answer got lost, the next try first looks whether the car has an order that it did
 * not have before.
 */
export function madeOnce(
  getList: (query: ListViewQuery) => Promise<ResponseEnvelope<OrderRow[]>>,
  order: PurchaseOrderForm | SaleOrderForm,
  save: () => Promise<unknown>,
) {
  async function ordersOfCar(): Promise<Id[]> {
    const { vehicle, storeId, regionId } = order
    const query = { listId: '', storeId, regionId, keywords: vehicle?.vin, pageNum: 1, pageSize }
    const { data } = await getList({ ...query, hideErrorToast: true } as ListViewQuery)
    return (data ?? []).filter(({ vin }) => vin === vehicle?.vin).map(({ id }) => id)
  }
  let before: Id[] | undefined
  return {
    async send() {
      // Who can't read the list can make an order all the same.
      before = await ordersOfCar().catch(() => undefined)
      return save()
    },
    arrived: async () => !!before && (await ordersOfCar()).some(id => !before!.includes(id)),
  }
}
