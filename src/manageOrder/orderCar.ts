import { carModelFields } from '@/blocks/form/brandModel'
import { SellingType } from '@/common/api/types/carManage'
import type { OrderCarForm } from '@/common/api/types/orderManage'

/**
 * The car that the user has entered for a new purchase order. It is filled in when the user opens the car form again.
 */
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

const sellingTypeNames: Record<number | string, string | undefined> = {
  [SellingType.retail]: '零售',
  [SellingType.wholesale]: '批售',
}
/** Returns the text of the badge that shows whether a car is meant for retail or wholesale, or undefined. */
export const getSellingTypeName = ({ suggestedSellingType }: { suggestedSellingType?: number }) =>
  sellingTypeNames[suggestedSellingType ?? '']
