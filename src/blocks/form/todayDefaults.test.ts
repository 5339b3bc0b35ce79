import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { runOnPage } from '../../../tests/runOnPage'
import { useForm } from './formRows'

test.each([
  ['nothing', {}, '2026-12-26'],
  ['a remark', { remark: '现金' }, '2026-12-25'],
  ['a stored record', { id: 7, soldOn: '2026-12-24' }, '2026-12-24'],
])(
  'a new form that stays open overnight gets the date of the new day until the user enters something: %s',
  (_, entered, day) => {
    vi.useFakeTimers({ now: new Date(2026, 11, 24, 22) })
    const form = reactive({ soldOn: '2026-12-24', remark: '' })
    const stored = reactive({ id: 7, expectedSellDate: '2026-12-24' })
    const { page, leave } = runOnPage(() => [useForm([], form), useForm([], stored)])
    vi.setSystemTime(new Date(2026, 11, 25, 8))
    page.runHooks('show')
    expect([form.soldOn, stored.expectedSellDate]).toEqual(['2026-12-25', '2026-12-24'])

    Object.assign(form, entered)
    vi.setSystemTime(new Date(2026, 11, 26, 8))
    page.runHooks('show')
    expect(form.soldOn).toBe(day)
    leave()
    vi.useRealTimers()
  },
)
