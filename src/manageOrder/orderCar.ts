import { carModelFields } from '@/blocks/form/brandModel'
import type { OrderCarForm } from '@/common/api/types/orderManage'

/** The car that the user has entered for a new purchase order. The form gets it back when the user opens it again. */
interface EnteredCar extends OrderCarForm {
  /** Whether the car model was filled in because of the VIN. */
  isModelFromVin: boolean
}

declare module '@/runtime' {
  interface AppEvents {
    /** The user has entered the car of a new purchase order. */
    saveCarInfo: [car: EnteredCar]
  }
  interface OpenerData {
    'manageOrder/orderAddCar/orderAddCar': EnteredCar
  }
}

const carFields = ['vin', ...carModelFields, 'plate', 'registrationDate', 'drivenDistance'] as const

/** Returns only the fields of the order that describe its car. Missing fields become empty texts. */
export const toOrderCarForm = (order: OrderCarForm): OrderCarForm =>
  Object.fromEntries(carFields.map(field => [field, order[field] ?? '']))
