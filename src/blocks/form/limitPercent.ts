import { watch } from 'vue'

/** A rate above 100 % goes back to what stood there. The field must have shown it, or it would go on to do so. */
export function limitPercent<Model extends object>(model: Model, field: keyof Model): void {
  watch(
    () => model[field],
    (percent, before) => {
      if (Number(percent) > 100) model[field] = before
    },
    { flush: 'post' },
  )
}
