import type { Id } from '@/common/api/types/common'
import type { VehicleLicense } from '@/common/api/types/sassV5'
import { dateFormat } from '@/common/helpers/tools'
import { useCommonStore } from '@/store'

interface LicensedCar {
  natureOfuse?: Id
  registrationDate?: string
  customerInfo?: { name?: string }
}

/** Takes what the service has read from the photographed driving licence into a car's form. */
export function useVehicleLicense(
  form: LicensedCar,
  onPlate: (plate: string) => void,
  onVin: (vin: string) => void,
): (licence: VehicleLicense) => void {
  const common = useCommonStore()
  return ({ name, cardno, useCharacte, registerDate, vin }) => {
    if (name && form.customerInfo) form.customerInfo.name = name
    if (cardno) onPlate(cardno.toUpperCase())
    const nature = common.natureOfUse.find(it => it.name === useCharacte)
    if (nature) form.natureOfuse = nature.code
    const registered = dateFormat('YYYY-mm-dd', registerDate)
    if (/^\d{4}-\d\d-\d\d$/.test(registered)) form.registrationDate = registered
    if (vin) onVin(vin)
  }
}
