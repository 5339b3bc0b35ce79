import { getSaleList } from '@/common/api/module/clueManage'
import type { ResponseEnvelope } from '@/common/api/request'
import type { DefeatRecord } from '@/common/api/types/approvalManage'
import type {
  FollowUpForm,
  FollowUpRow,
  Id,
  ListViewQuery,
  PageQuery,
  ScopeQuery,
} from '@/common/api/types/common'
import { firstPage } from '../list/pagedList'
import type { Standing } from './save'

/** A text as it is compared: the service may trim it, and break its lines in its own way. */
export const lettersOf = (text: unknown) => String(text ?? '').replace(/\s/g, '')

/** For `useSave({ once })`: the rows of a configurable list with a VIN or a phone number, in the store of what was sent. */
export const searched = <Row>(
  getList: (query: ListViewQuery) => Promise<ResponseEnvelope<Row[]>>,
  keywords: string | undefined,
  { storeId, regionId }: ScopeQuery,
) => {
  // The store says it all: with the region of another one nothing would be found.
  const place = storeId ? { storeId, regionId: 'null' } : { regionId }
  return getList({ listId: '', ...place, keywords, ...firstPage }).then(({ data }) => data)
}

/** For `useSave({ once })` of a customer who becomes a lead: the latest one of his, in whatever store. */
export async function latestLead(customerId: Id): Promise<Standing[] | undefined> {
  const { data } = await getSaleList({ customerId, regionId: 'null', ...firstPage })
  return data?.slice(0, 1).map(row => ({
    says: `销售线索 ${row.customerName ?? ''}`.trim(),
    by: row.creatorName,
    at: row.createTime,
  }))
}

/** For `useSave({ once })` of a new follow-up of a lead or work order. */
export const followUpsLike =
  (ask: (page: PageQuery) => Promise<ResponseEnvelope<FollowUpRow[]>>) =>
  async ({ status, content }: FollowUpForm & { content?: string }): Promise<Standing[] | undefined> => {
    const { data } = await ask(firstPage)
    return data
      ?.filter(
        row =>
          lettersOf(row.content) === lettersOf(content) ||
          // There is but one deal, whatever was written about it.
          (status === 3 && row.statusName === '成交'),
      )
      .map(row => ({
        says: `${row.statusName ?? '跟进'} ${row.content ?? ''}`.trim(),
        by: row.follower,
        at: row.createTime,
      }))
  }

/** For a `ReviewForm`: the latest application to give a lead or a work order up, once none waits for a decision. */
export function latestReview({ data }: ResponseEnvelope<DefeatRecord[]>): Standing[] | undefined {
  if (data?.some(({ status }) => status === 1)) return []
  return data?.slice(0, 1).map(row => ({ says: String(row.statusName ?? '审核') }))
}
