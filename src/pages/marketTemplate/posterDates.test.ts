import { expect, it } from 'vitest'
import { getPosterDates } from './posterDates'

it.each([
  ['2026-12-23', '丙午年十一月十五'],
  // The lunar year ends some weeks after the calendar year.
  ['2026-02-16', '乙巳年腊月廿九'],
  ['2026-02-17', '丙午年正月初一'],
  ['2024-02-09', '癸卯年腊月三十'],
  ['2027-02-05', '丙午年腊月廿九'],
  ['2027-02-06', '丁未年正月初一'],
  ['2030-02-02', '己酉年腊月三十'],
  ['2030-02-03', '庚戌年正月初一'],
  // A leap month has the same number as the month before it.
  ['2025-07-24', '乙巳年六月三十'],
  ['2025-07-25', '乙巳年闰六月初一'],
  ['2023-04-19', '癸卯年闰二月廿九'],
])('%s is %s in the lunar calendar', (day, lunar) => {
  for (const time of ['00:00', '23:59']) {
    expect(getPosterDates(new Date(`${day}T${time}`)).gzYearMonthDay).toBe(lunar)
  }
})

it('returns a date in all forms that posters use', () => {
  expect(getPosterDates(new Date(2028, 2, 5))).toEqual({
    year: '2028',
    month: '03',
    day: '5',
    monthSlashDay: '03/05',
    monthDotDay: '3.5',
    enMonth: 'Mar',
    cnMonth: '三月',
    week: '星期日',
    enWeek: 'Sunday',
    gzYearMonthDay: '戊申年二月初十',
  })
})
