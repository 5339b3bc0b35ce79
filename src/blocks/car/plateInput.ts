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

/** Takes the plate of a car; where it was issued follows it. A car without one is not registered yet. */
export function usePlateInput(form: PlateForm): (plate: string) => void {
  const findPlace = useLookup({
    getText: () => form.plate,
    getForm: () => form,
    load: plateNumber => getPlageBelongPlace({ plateNumber }),
    onLoaded({ data }, areUnchanged) {
      if (data?.provinceCode && areUnchanged('plateProvinceId', 'plateCityId')) {
        const { provinceCode, provinceName, cityCode, cityName } = data
        Object.assign(form, {
          plateProvinceId: provinceCode,
          plateProvinceName: provinceName,
          plateCityId: cityCode,
          plateCityName: cityName,
        })
      }
      // Work orders don't ask for it.
      const isAsked = 'isRestrictedCity' in form && areUnchanged('isRestrictedCity')
      const isRestricted = data?.isXGCS
      if (isAsked && typeof isRestricted === 'number' && isRestricted >= 0) {
        form.isRestrictedCity = isRestricted
      }
    },
  })
  return plate => {
    form.plate = plate
    if (plate === noPlateText) form.registrationDate = ''
    if (checkCarNum(plate)) void findPlace()
  }
}
