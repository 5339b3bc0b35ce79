import { modelFields } from '@/blocks/brandModel'
import type { OrderCar } from '@/common/api/types/orderManage'

declare module '@/runtime' {
  interface AppEvents {
    /** The car of a new purchase order was typed in. */
    saveCarInfo: [car: OrderCar]
  }
  interface OpenerData {
    'manageOrder/orderAddCar/orderAddCar': OrderCar
  }
}

const fields = ['vin', ...modelFields, 'plate', 'registrationDate', 'drivenDistance'] as const

/** What an order knows of its car, without the rest of the order. */
export const orderCarOf = (record: OrderCar): OrderCar =>
  Object.fromEntries(fields.map(field => [field, record[field] ?? '']))
