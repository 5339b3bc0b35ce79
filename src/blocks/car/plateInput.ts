import { getPlageBelongPlace } from '@/common/api/module/sassV5'
import type { Id } from '@/common/api/types/common'
import { checkCarNum, noPlateText } from '@/common/helpers/verification'
import { useLookup } from '../form/lookup'

interface PlateForm {
  plate: string
  plateProvinceId?: Id
  plateProvinceName?: string
  plateCityId?: Id
  plateCityName?: string
  isRestrictedCity?: number
  registrationDate?: string
}

/**
 * Returns the function to call when the user enters a plate. It writes the plate into the form and fills in the city
 * that issued the plate. For a car without a plate, it clears the registration date.
 */
export function usePlateInput(form: PlateForm): (plate: string) => void {
  const loadPlateArea = useLookup({
    getText: () => form.plate,
    getForm: () => form,
    load: plateNumber => getPlageBelongPlace({ plateNumber }),
    /**
     * Fills in the city of the plate, and whether this city restricts the purchase of cars. Values that the user has
     * entered in the meantime are kept.
     */
    onLoaded({ data }, areUnchanged) {
      if (!data) return
      if (data.provinceCode && areUnchanged('plateProvinceId', 'plateCityId')) {
        const { provinceCode, provinceName, cityCode, cityName } = data
        Object.assign(form, {
          plateProvinceId: provinceCode,
          plateProvinceName: provinceName,
          plateCityId: cityCode,
          plateCityName: cityName,
        })
      }
      // The form of a ticket doesn't have this field.
      const canFillIn = 'isRestrictedCity' in form && areUnchanged('isRestrictedCity')
      const isRestrictedCity = data.isXGCS
      const isKnown = typeof isRestrictedCity === 'number' && isRestrictedCity >= 0
      if (canFillIn && isKnown) form.isRestrictedCity = isRestrictedCity
    },
  })
  return plate => {
    form.plate = plate
    if (plate === noPlateText) form.registrationDate = ''
    if (checkCarNum(plate)) void loadPlateArea()
  }
}
