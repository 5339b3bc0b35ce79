import type { CarOpportunityQuery } from '@/common/api/types/carManage'
import { daysAgo } from '@/common/helpers/tools'

/** The filters and the sorting that the user can choose for the opportunities of a car. */
export const opportunityFilters = {
  /** The first and the last day of each period, as days before today: [2, 0] is from two days ago until today. */
  time: { 昨天: [1, 1], 最近三天: [2, 0], 最近7天: [6, 0], 最近30天: [29, 0] },
  sort: {
    '按时间浏览(由近到远)': 'lastBrowseTime',
    按同款车辆浏览量: 'browseSameTypeTimes',
    按本款车辆浏览量: 'browseThisTypeTimes',
  },
  level: { 全部: null, A级: 'A', B级: 'B', C级: 'C', D级: 'D' },
} as const

type Filters = typeof opportunityFilters
export type OpportunityChoice = { -readonly [Name in keyof Filters]: keyof Filters[Name] }

/** Converts the choice of the user to request parameters. */
export function toOpportunityQuery({ time, sort, level }: OpportunityChoice) {
  const [firstDaysAgo, lastDaysAgo] = opportunityFilters.time[time]
  return {
    beginDate: daysAgo(firstDaysAgo),
    endDate: daysAgo(lastDaysAgo),
    level: opportunityFilters.level[level],
    order: 'desc',
    orderBy: opportunityFilters.sort[sort],
  } satisfies Partial<CarOpportunityQuery>
}
