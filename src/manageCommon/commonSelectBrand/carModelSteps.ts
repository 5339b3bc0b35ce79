import { reactive, ref } from 'vue'
import { carModelFields, emptyCarModel, type BrandModelChoice } from '@/blocks/form/brandModel'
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

/** Whether a brand or series is from the catalog. If the user has entered it by hand, its id is empty. */
export const isCatalogId = (id: unknown) => Number(id) > 0

/**
 * Used by the four screens on which the user chooses the brand, series, year and model of a car, one after the
 * other. Each screen passes what the user has chosen so far to the next one.
 */
export function useCarModelSteps(currentStep: StepScreen) {
  const page = usePage()
  const carModel = reactive<BrandModelChoice>({ ...emptyCarModel })
  for (const field of carModelFields) carModel[field] = page.query[field] ?? ''
  /** True for 500 ms after a step was opened, so that a double tap opens it only once. */
  const isOpeningStep = ref(false)

  /** Opens the screen of a later step, unless the user has left this screen or has just opened a step. */
  function openStep(nextStep: StepScreen): void {
    if (isOpeningStep.value || !page.isTop()) return
    isOpeningStep.value = true
    setTimeout(() => (isOpeningStep.value = false), 500)
    void page.open(`./${nextStep}`, { ...carModel })
  }

  /** Sends the car model to the screen that has opened the first step, and closes all steps. */
  function returnCarModel(finalCarModel: BrandModelChoice): void {
    emitToOpener(page, 'selectBrandModel', { ...finalCarModel })
    void page.back(stepScreens.indexOf(currentStep) + 1)
  }

  return { carModel, openStep, returnCarModel, isOpeningStep }
}
