import type { WithId } from '@/common/api/types/common'
import { onNewDay } from '@/common/helpers/newDay'
import { today } from '@/common/helpers/tools'

/** The day that a new form has put in follows the calendar until something is entered. A stored record is something. */
export function useTodayDefaults(form: Partial<WithId>): void {
  if (form.id) return
  const fields = Object.entries(form).flatMap(([field, value]) => (value === today() ? field : []))
  if (!fields.length) return
  let untouched = JSON.stringify(form)
  onNewDay(() => {
    if (JSON.stringify(form) !== untouched) return
    for (const field of fields) Object.assign(form, { [field]: today() })
    untouched = JSON.stringify(form)
  })
}
