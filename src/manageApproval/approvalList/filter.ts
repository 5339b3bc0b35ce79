import { formatDay } from '@/common/helpers/tools'
import type { StoreChoice } from '@/manageCommon/commonChooseStore/storeChoice'

export interface ApprovalFilterChoice {
  /** The first and the last day. If they are empty, the list isn't filtered by time. */
  date: string[]
  /** The name of the chosen period, such as "1个月内". Its first and last day are calculated again each day. */
  period?: string
  /** An empty list means all stores. */
  storeList: StoreChoice[]
}

declare module '@/runtime' {
  interface AppEvents {
    /** The user has confirmed the filter of a list of approvals. */
    onApprolvalFilter: [choice: ApprovalFilterChoice]
  }
  interface ChannelMessages {
    acceptDataFilter: ApprovalFilterChoice
  }
}

/** Returns the same day of an earlier month. If that month is too short, returns its last day. */
function subtractMonths(day: Date, months: number): Date {
  // Day 0 of a month is the last day of the month before.
  const lastDay = new Date(day.getFullYear(), day.getMonth() - months + 1, 0)
  return new Date(lastDay.getFullYear(), lastDay.getMonth(), Math.min(day.getDate(), lastDay.getDate()))
}

const periodStarts: [name: string, getStart: (today: Date) => Date][] = [
  ['1个月内', today => subtractMonths(today, 1)],
  ['3个月内', today => subtractMonths(today, 3)],
  ['6个月内', today => subtractMonths(today, 6)],
  ['今年', today => new Date(today.getFullYear(), 0, 1)],
]

/** Returns periods such as "1个月内" with their first and last day. All of them end today. */
export const getPeriods = (today = new Date()) =>
  periodStarts.map(([name, getStart]) => ({ name, date: [formatDay(getStart(today)), formatDay(today)] }))

/** Returns the first and the last day of a filter. A period such as "1个月内" always ends today. */
export const getDateRange = ({ date, period }: ApprovalFilterChoice) =>
  getPeriods().find(item => item.name === period)?.date ?? date
