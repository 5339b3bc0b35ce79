import type { CodeOf } from '@/common/api/types/common'

/** What the search of the finance module finds if it is opened from a list. Without a code it finds all three. */
export const FinanceSearchType = { payments: 1, collections: 2, costs: 3 } as const
export type FinanceSearchType = CodeOf<typeof FinanceSearchType>
