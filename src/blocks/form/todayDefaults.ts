import type { WithId } from '@/common/api/types/common'
import { onNewDay } from '@/common/helpers/newDay'
import { today } from '@/common/helpers/tools'

/**
 * Updates the date fields of a new form that stays open overnight, if they contain today's date by default. The dates
 * stay as they are once the user has entered something. Stored records also keep their dates.
 */
export function useTodayDefaults(form: Partial<WithId>): void {
  if (form.id) return
  const fields = Object.keys(form) as (keyof typeof form)[]
  const todayFields = fields.filter(field => form[field] === today())
  if (!todayFields.length) return
  let untouchedForm = JSON.stringify(form)
  onNewDay(() => {
    if (JSON.stringify(form) !== untouchedForm) return
    for (const field of todayFields) Object.assign(form, { [field]: today() })
    untouchedForm = JSON.stringify(form)
  })
}
