import { formatDay } from '@/common/helpers/tools'
import type { StoreChoice } from '@/manageCommon/commonChooseStore/storeChoice'

export interface ApprovalFilterChoice {
  /** The first and the last day; empty: any. */
  date: string[]
  /** The name of the period that was chosen, whose days go on with the calendar. */
  period?: string
  /** Empty: all of them. */
  storeList: StoreChoice[]
}

declare module '@/runtime' {
  interface AppEvents {
    /** What the list shows from now on. */
    onApprolvalFilter: [choice: ApprovalFilterChoice]
  }
  interface ChannelMessages {
    acceptDataFilter: ApprovalFilterChoice
  }
}

/** The same day some months earlier, or the last one of a shorter month. */
function monthsBefore(day: Date, months: number): Date {
  const last = new Date(day.getFullYear(), day.getMonth() - months + 1, 0)
  return new Date(last.getFullYear(), last.getMonth(), Math.min(day.getDate(), last.getDate()))
}

const starts: [name: string, start: (today: Date) => Date][] = [
  ['1个月内', today => monthsBefore(today, 1)],
  ['3个月内', today => monthsBefore(today, 3)],
  ['6个月内', today => monthsBefore(today, 6)],
  ['今年', today => new Date(today.getFullYear(), 0, 1)],
]

/** Periods until today that are offered by name. */
export const periods = (today = new Date()) =>
  starts.map(([name, start]) => ({ name, date: [formatDay(start(today)), formatDay(today)] }))

/** The first and the last day that a choice stands for now. */
export const datesOf = ({ date, period }: ApprovalFilterChoice) =>
  periods().find(it => it.name === period)?.date ?? date
