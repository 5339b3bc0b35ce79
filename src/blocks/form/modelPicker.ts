import { orDash } from '@/components/cards/format'
import { useEvent, usePage } from '@/runtime'
import { carModelFields, type BrandModelChoice } from './brandModel'

type Fields = { [field: string]: unknown }
type CarModelNames = Partial<Record<'brandName' | 'seriesName' | 'year' | 'modelName', unknown>>

/** Formats a car model, for example "奥迪 A4L 2024款 45 TFSI". Missing parts are left out. */
export const formatCarModel = ({ brandName, seriesName, year, modelName }: CarModelNames): string =>
  [brandName, seriesName, year && orDash(year, '款'), modelName].filter(Boolean).join(' ')

/**
 * Lets the user pick a brand, series and model on another screen, which shows the current choice first. A form needs
 * only one picker, even for several fields: the choice goes to the callback of the latest `pick`.
 */
export function useCarModelPicker(url = '/manageCommon/commonSelectBrand/commonSelectBrand') {
  const page = usePage()
  let onPicked: ((choice: BrandModelChoice) => void) | undefined
  let isOpening = false
  useEvent('selectBrandModel', choice => onPicked?.(choice))

  async function pick(currentChoice: object, onPick: (choice: BrandModelChoice) => void) {
    if (isOpening) return
    isOpening = true
    onPicked = onPick
    const query = carModelFields.map(field => [field, (currentChoice as Fields)[field] as string])
    try {
      await page.open(url, Object.fromEntries(query))
    } finally {
      isOpening = false
    }
  }

  /** Lets the user pick a car model and writes it into the form. The form has the same fields as the choice. */
  const pickInto = (form: object) =>
    pick(form, choice => {
      for (const field of carModelFields) (form as Fields)[field] = choice[field]
    })
  return { pick, pickInto }
}
