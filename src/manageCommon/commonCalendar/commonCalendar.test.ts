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

function openCalendar(query: Record<string, string>) {
  const { page } = runOnPage(() => {}, query)
  mount(CommonCalendar, {
    global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
  })
  const getMarkedPeriod = () =>
    page.popupLayer.querySelector('.short[aria-pressed=true]')?.textContent?.trim()
  const tap = async (text: string) => {
    // Buttons ignore a tap in the same millisecond in which they were drawn.
    vi.advanceTimersByTime(1)
    const buttons = [...page.popupLayer.querySelectorAll('button')]
    buttons.find(button => button.textContent!.trim().startsWith(text) && !button.disabled)!.click()
    await nextTick()
  }
  return { page, getMarkedPeriod, tap }
}

test.each([
  ['a Monday', new Date(2024, 4, 13), '2024-05-13', '本周'],
  ['the first of a month', new Date(2024, 4, 1), '2024-05-01', '本月'],
  ['new year', new Date(2024, 0, 1), '2024-01-01', '今年'],
  ['a Sunday', new Date(2024, 4, 19, 23, 30), '2024-05-13', '最近7天'],
])('marks the last one of the periods that match on %s', (_, today, startDate, label) => {
  vi.setSystemTime(today)
  expect(openCalendar({ startDate, endDate: formatDay(today), type: 'all' }).getMarkedPeriod()).toBe(label)
})

test('the start date must not be after the end date, nor the end date before the start date', async () => {
  vi.setSystemTime(new Date(2024, 4, 15))
  const { page, getMarkedPeriod, tap } = openCalendar({ startDate: '2024-05-08', endDate: '2024-05-10' })
  const onSelected = vi.fn()
  page.openerChannel.on('selectCalendar', onSelected)
  const isEnabled = (day: string) =>
    [...page.popupLayer.querySelectorAll<HTMLButtonElement>('.calendar-days button')].some(
      button => button.textContent!.trim() === day && !button.disabled,
    )
  expect([isEnabled('9'), isEnabled('11')]).toEqual([true, false])
  await tap('9')
  await tap('结束时间')
  expect([isEnabled('8'), isEnabled('20')]).toEqual([false, true])
  await tap('15')
  expect(getMarkedPeriod()).toBe('最近7天')
  await tap('确定')
  expect(onSelected).toHaveBeenCalledWith({ startDate: '2024-05-09', endDate: '2024-05-15' })
})
