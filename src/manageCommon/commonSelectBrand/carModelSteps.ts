import { reactive, ref } from 'vue'
import { carModelFields, type BrandModelChoice } from '@/blocks/form/brandModel'
import { emitToOpener, usePage } from '@/runtime'

const stepScreens = [
  'commonSelectBrand',
  'commonSelectSeries',
  'commonSelectYear',
  'commonSelectModel',
] as const
type StepScreen = (typeof stepScreens)[number]

/** The last option of each list. It lets the user enter what the catalog doesn't contain. */
export const otherOption = '其他'

export const isCatalogId = (id: unknown) => Number(id) > 0

/**
 * Shared by the four screens on which the user chooses the brand, series, year and model of a car, one after the
 * other. Each screen passes the choice so far to the next one.
 */
export function useCarModelSteps(currentStep: StepScreen) {
  const page = usePage()
  const choice = reactive(
    Object.fromEntries(
      carModelFields.map(field => [field, page.query[field] ?? '']),
    ) as unknown as BrandModelChoice,
  )
  const isLocked = ref(false)

  /**
   * Opens the screen of a later step. Does nothing if the user has left this screen, or after the first tap of a
   * double tap.
   */
  function openStep(nextStep: StepScreen): void {
    if (isLocked.value || !page.isTop()) return
    isLocked.value = true
    setTimeout(() => (isLocked.value = false), 500)
    void page.open(`./${nextStep}`, { ...choice })
  }

  /** Returns the car model to the screen that has opened the first step, and closes all steps. */
  function returnCarModel(carModel: BrandModelChoice): void {
    emitToOpener(page, 'selectBrandModel', { ...carModel })
    void page.back(stepScreens.indexOf(currentStep) + 1)
  }

  return { choice, goOn: openStep, finish: returnCarModel, locked: isLocked }
}
