import type { CodeOf } from '@/common/api/types/common'

/** What the finance search finds. A list passes its own code. Without a code the search finds all records. */
export const FinanceSearchType = { payments: 1, collections: 2, costs: 3 } as const
export type FinanceSearchType = CodeOf<typeof FinanceSearchType>
