import { orDash } from '@/components/cards/format'
import { useEvent, usePage } from '@/runtime'
import { carModelFields, type BrandModelChoice } from './brandModel'

type Fields = { [field: string]: unknown }
type ModelParts = Partial<Record<'brandName' | 'seriesName' | 'year' | 'modelName', unknown>>

/** "奥迪 A4L 2024款 45 TFSI", as far as it is known. */
export const formatCarModel = ({ brandName, seriesName, year, modelName }: ModelParts): string =>
  [brandName, seriesName, year && orDash(year, '款'), modelName].filter(Boolean).join(' ')

/**
 * Lets the user pick a brand and model on the screens made for it, which begin with the present choice. A screen with
 * several such fields has one picker: its answer is for the field that opened it.
 */
export function useCarModelPicker(url = '/manageCommon/commonSelectBrand/commonSelectBrand') {
  const page = usePage()
  let take: ((choice: BrandModelChoice) => void) | undefined
  let isOpening = false
  useEvent('selectBrandModel', choice => take?.(choice))

  async function pick(current: object, onPick: (choice: BrandModelChoice) => void) {
    if (isOpening) return
    isOpening = true
    take = onPick
    const query = carModelFields.map(field => [field, (current as Fields)[field] as string])
    try {
      await page.open(url, Object.fromEntries(query))
    } finally {
      isOpening = false
    }
  }

  /** The same for a form that holds the seven fields itself. */
  const pickInto = (form: object) =>
    pick(form, choice => {
      for (const field of carModelFields) (form as Fields)[field] = choice[field]
    })
  return { pick, pickInto }
}
