import { carModelFields } from '@/blocks/form/brandModel'
import type { OrderCarForm } from '@/common/api/types/orderManage'

/** The car as its entry knows it: opened again, it goes on where it was left. */
interface EnteredCar extends OrderCarForm {
  /** The model is that of the VIN. */
  isDecoded: boolean
}

declare module '@/runtime' {
  interface AppEvents {
    /** The car of a new purchase order was typed in. */
    saveCarInfo: [car: EnteredCar]
  }
  interface OpenerData {
    'manageOrder/orderAddCar/orderAddCar': EnteredCar
  }
}

const fields = ['vin', ...carModelFields, 'plate', 'registrationDate', 'drivenDistance'] as const

/** What an order knows of its car, without the rest of the order. */
export const orderCarOf = (record: OrderCarForm): OrderCarForm =>
  Object.fromEntries(fields.map(field => [field, record[field] ?? '']))
