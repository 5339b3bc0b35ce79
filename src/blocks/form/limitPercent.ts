import { watch } from 'vue'

/** Restores the previous value of a field when the user enters more than 100 %. */
export function limitPercent<Model extends object>(model: Model, field: keyof Model): void {
  watch(
    () => model[field],
    (percent, previousPercent) => {
      if (Number(percent) > 100) model[field] = previousPercent
    },
    // Wait until the input shows the wrong value. Otherwise Vue sees no change, and the input keeps the wrong value.
    { flush: 'post' },
  )
}
