import { reactive, ref } from 'vue'
import { carModelFields, type BrandModelChoice } from '@/blocks/form/brandModel'
import { emitToOpener, usePage } from '@/runtime'

const steps = ['commonSelectBrand', 'commonSelectSeries', 'commonSelectYear', 'commonSelectModel'] as const
type Step = (typeof steps)[number]

/** The entry at the end of each list, for what the catalogue lacks. */
export const other = '其他'

export const isId = (id: unknown) => Number(id) > 0

/** What the four steps from brand to model share: the choice so far, the way on and the answer. */
export function useBrandChain(step: Step) {
  const page = usePage()
  const choice = reactive(
    Object.fromEntries(
      carModelFields.map(field => [field, page.query[field] ?? '']),
    ) as unknown as BrandModelChoice,
  )
  const locked = ref(false)

  /** Opens a later step. Not from a screen that the user has left, nor twice from a double tap. */
  function goOn(to: Step): void {
    if (locked.value || !page.isTop()) return
    locked.value = true
    setTimeout(() => (locked.value = false), 500)
    void page.open(`./${to}`, { ...choice })
  }

  /** Answers the screen that opened the chain, and takes the whole chain away. */
  function finish(chosen: BrandModelChoice): void {
    emitToOpener(page, 'selectBrandModel', { ...chosen })
    void page.back(steps.indexOf(step) + 1)
  }

  return { choice, goOn, finish, locked }
}
