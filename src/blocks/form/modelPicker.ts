import { orDash } from '@/components/cards/format'
import { useEvent, usePage } from '@/runtime'
import { carModelFields, type BrandModelChoice } from './brandModel'

type Fields = { [field: string]: unknown }
type CarModelNames = Partial<Record<'brandName' | 'seriesName' | 'year' | 'modelName', unknown>>

/** Formats a car model, for example "奥迪 A4L 2024款 45 TFSI". Missing parts are left out. */
export const formatCarModel = ({ brandName, seriesName, year, modelName }: CarModelNames): string =>
  [brandName, seriesName, year && orDash(year, '款'), modelName].filter(Boolean).join(' ')

/**
 * Lets the user pick a brand, series and model on another screen. A form with several car models needs only one picker,
 * because the user's choice is passed to the callback of the latest `pick`.
 */
export function useCarModelPicker(url = '/manageCommon/commonSelectBrand/commonSelectBrand') {
  const page = usePage()
  let onPicked: ((choice: BrandModelChoice) => void) | undefined
  let isOpening = false
  useEvent('selectBrandModel', choice => onPicked?.(choice))

  /** Opens the screen on which the user picks a car model. The current choice is selected there at the beginning. */
  async function pick(currentChoice: object, onPick: (choice: BrandModelChoice) => void) {
    if (isOpening) return
    isOpening = true
    onPicked = onPick
    const currentFields = carModelFields.map(field => [field, (currentChoice as Fields)[field] as string])
    try {
      await page.open(url, Object.fromEntries(currentFields))
    } finally {
      isOpening = false
    }
  }

  /** Lets the user pick a car model and writes it into the form. */
  const pickInto = (form: object) =>
    pick(form, choice => {
      for (const field of carModelFields) (form as Fields)[field] = choice[field]
    })
  return { pick, pickInto }
}
