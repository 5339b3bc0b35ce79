import type { CodeOf } from '@/common/api/types/common'

/**
 * What the search finds. Each list of the finance module passes its code to the search. Without a code it finds all.
 */
export const FinanceSearchType = { payments: 1, collections: 2, costs: 3 } as const
export type FinanceSearchType = CodeOf<typeof FinanceSearchType>
