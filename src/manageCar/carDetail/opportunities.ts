import type { CarOpportunityQuery } from '@/common/api/types/carManage'
import { daysAgo } from '@/common/helpers/tools'

/** By what the customers who have looked at a car are chosen and sorted. */
export const opportunityFilters = {
  /** From so many days ago to so many days ago. */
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

export function opportunityQuery({ time, sort, level }: OpportunityChoice) {
  const [from, to] = opportunityFilters.time[time]
  return {
    beginDate: daysAgo(from),
    endDate: daysAgo(to),
    level: opportunityFilters.level[level],
    order: 'desc',
    orderBy: opportunityFilters.sort[sort],
  } satisfies Partial<CarOpportunityQuery>
}
