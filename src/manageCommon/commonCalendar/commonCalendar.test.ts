import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { formatDay } from '@/common/helpers/tools'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../tests/runOnPage'
import CommonCalendar from './commonCalendar.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
vi.mock('vant/es/date-picker/style/index', () => ({}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function open(query: Record<string, string>) {
  const { page } = runOnPage(() => {}, query)
  mount(CommonCalendar, {
    global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
  })
  const marked = () => page.popupLayer.querySelector('.short[aria-pressed=true]')?.textContent?.trim()
  const tap = async (text: string) => {
    // Buttons take no tap from the very moment in which they were drawn.
    vi.advanceTimersByTime(1)
    const buttons = [...page.popupLayer.querySelectorAll('button')]
    buttons.find(it => it.textContent!.trim().startsWith(text) && !it.disabled)!.click()
    await nextTick()
  }
  return { page, marked, tap }
}

test.each([
  ['a Monday', new Date(2024, 4, 13), '2024-05-13', '本周'],
  ['the first of a month', new Date(2024, 4, 1), '2024-05-01', '本月'],
  ['new year', new Date(2024, 0, 1), '2024-01-01', '今年'],
  ['a Sunday', new Date(2024, 4, 19, 23, 30), '2024-05-13', '最近7天'],
])('of several ranges that match on %s the last is marked', (_, today, startDate, label) => {
  vi.setSystemTime(today)
  expect(open({ startDate, endDate: formatDay(today), type: 'all' }).marked()).toBe(label)
})

test('the two days of a range are picked one after the other, and neither passes the other', async () => {
  vi.setSystemTime(new Date(2024, 4, 15))
  const { page, marked, tap } = open({ startDate: '2024-05-08', endDate: '2024-05-10' })
  const answered = vi.fn()
  page.openerChannel.on('selectCalendar', answered)
  const isOpen = (day: string) =>
    [...page.popupLayer.querySelectorAll<HTMLButtonElement>('.calendar-days button')].some(
      it => it.textContent!.trim() === day && !it.disabled,
    )
  expect([isOpen('9'), isOpen('11')]).toEqual([true, false])
  await tap('9')
  await tap('结束时间')
  expect([isOpen('8'), isOpen('20')]).toEqual([false, true])
  await tap('15')
  expect(marked()).toBe('最近7天')
  await tap('确定')
  expect(answered).toHaveBeenCalledWith({ startDate: '2024-05-09', endDate: '2024-05-15' })
})
