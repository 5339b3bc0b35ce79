import type { Id } from '@/common/api/types/common'
import type { VehicleLicense } from '@/common/api/types/sassV5'
import { dateFormat } from '@/common/helpers/tools'
import { useCommonStore } from '@/store'

interface LicenseForm {
  natureOfuse?: Id
  registrationDate?: string
  customerInfo?: { name?: string }
}

/**
 * Returns a function that fills in a car form with the data that the server has read from a photo of the vehicle
 * license.
 */
export function useVehicleLicense(
  form: LicenseForm,
  onPlate: (plate: string) => void,
  onVin: (vin: string) => void,
): (license: VehicleLicense) => void {
  const common = useCommonStore()
  return ({ name: ownerName, cardno: plate, useCharacte: natureOfUseName, registerDate, vin }) => {
    if (ownerName && form.customerInfo) form.customerInfo.name = ownerName
    if (plate) onPlate(plate.toUpperCase())
    const natureOfUse = common.natureOfUse.find(entry => entry.name === natureOfUseName)
    if (natureOfUse) form.natureOfuse = natureOfUse.code
    const registrationDate = dateFormat('YYYY-mm-dd', registerDate)
    const isValidDate = /^\d{4}-\d\d-\d\d$/.test(registrationDate)
    if (isValidDate) form.registrationDate = registrationDate
    if (vin) onVin(vin)
  }
}
