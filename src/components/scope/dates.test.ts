import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { Channel } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../tests/runOnPage'
import ComponentCalendar from './component-calendar.vue'
import ComponentTabDate from './component-tab-date.vue'
import { getCalendarDays } from './month'

vi.mock('vant/es/popup/style/index', () => ({}))
vi.mock('vant/es/date-picker/style/index', () => ({}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function mountOnPage(component: Component, props = {}) {
  const { page, moves } = runOnPage(() => {})
  const view = mount(component, {
    props,
    global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
  })
  const findButton = (text: string) => view.findAll('button').find(element => element.text() === text)!
  return { view, moves, findButton }
}

test.each([
  [2024, 3, 0, '2024-02-25', '2024-04-06', 42],
  [2026, 2, 0, '2026-02-01', '2026-03-07', 35],
  [2024, 1, 0, '2023-12-31', '2024-02-03', 35],
  [2024, 12, 1, '2024-11-25', '2025-01-05', 42],
])(
  'getCalendarDays(%i, %i) returns whole weeks that end in the next month',
  (year, month, weekstart, first, last, count) => {
    const days = getCalendarDays(year, month, weekstart)
    expect([days[0]!.date, days.at(-1)!.date, days.length]).toEqual([first, last, count])
  },
)

test('the calendar disables days of other months and days outside of the allowed range', async () => {
  vi.setSystemTime(new Date(2024, 4, 8, 23, 30))
  const { view, findButton } = mountOnPage(ComponentCalendar, {
    noSelectEndDate: '2024-05-10',
    markDays: ['2024-04-30', '2024-05-09'],
  })
  expect(view.findAll('.marked').map(day => day.text())).toEqual(['9'])
  for (const day of ['30', '11', '10']) await findButton(day).trigger('click')
  expect(view.emitted('onDayClick')).toEqual([[{ date: '2024-05-10', week: '星期五' }]])
  expect(view.get('[aria-pressed=true]').text()).toBe('10')

  await view.setProps({ defaultDate: '2024-05-02' })
  expect(view.get('[aria-pressed=true]').text()).toBe('2')
})

test.each([
  // The three days are a Wednesday, a Sunday, and a Monday that is the first day of a month.
  [new Date(2024, 4, 15), '2024-05-13', '2024-05-01'],
  [new Date(2024, 4, 19), '2024-05-13', '2024-05-01'],
  [new Date(2024, 3, 1), '2024-04-01', '2024-04-01'],
])('the tabs "本周" and "本月" begin on the right day: %s', async (today, monday, firstOfMonth) => {
  vi.setSystemTime(today)
  const { view, findButton } = mountOnPage(ComponentTabDate)
  await findButton('本周').trigger('click')
  await findButton('本月').trigger('click')
  const starts = view.emitted<[{ startDate: string }]>('onChangeTabDate')!.map(([range]) => range.startDate)
  expect(starts).toEqual([monday, firstOfMonth])
})

test('a range from the calendar selects the matching tab with the longest period, and the calendar opens with it again', async () => {
  vi.setSystemTime(new Date(2024, 3, 1))
  const { view, moves, findButton } = mountOnPage(ComponentTabDate)
  const [calendar, opener] = Channel.pair()
  moves.open.mockResolvedValue(opener)
  const openCalendar = () => view.get('[aria-label=选择日期]').trigger('click')
  await openCalendar()
  const chooseRange = (startDate: string, endDate: string) =>
    calendar.emit('selectCalendar', { startDate, endDate })
  chooseRange('2024-04-01', '2024-04-01')
  chooseRange('2024-03-01', '2024-03-31')
  const tabIndexes = view.emitted<[{ tabIndex: number }]>('onChangeTabDate')!.map(([range]) => range.tabIndex)
  expect(tabIndexes).toEqual([2, null])

  await findButton('今日').trigger('click')
  await openCalendar()
  expect(moves.open.mock.calls.map(([, query]) => query)).toEqual([
    { startDate: '', endDate: '' },
    { startDate: '2024-03-01', endDate: '2024-03-31' },
  ])
})
