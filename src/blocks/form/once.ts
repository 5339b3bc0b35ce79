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
import { useStore } from '@/store'
import { firstPage } from '../list/pagedList'
import type { Standing } from './save'

/** For `useSave({ once })`: the rows of a configurable list with a VIN or a phone number, in the store of what was sent. */
export const searched = <Row>(
  getList: (query: ListViewQuery) => Promise<ResponseEnvelope<Row[]>>,
  keywords: string | undefined,
  { storeId, regionId }: ScopeQuery,
) => getList({ listId: '', storeId, regionId, keywords, ...firstPage }).then(({ data }) => data)

/** For `useSave({ once })` of a customer who becomes a lead: the latest one of his. */
export async function latestLead(customerId: Id): Promise<Standing[] | undefined> {
  const { data } = await getSaleList({ customerId, ...useStore().scope, ...firstPage })
  return data?.slice(0, 1).map(row => ({ says: '销售线索', by: row.creatorName, at: row.createTime }))
}

/** For `useSave({ once })` of a new follow-up of a lead or work order. */
export const followUpsLike =
  (ask: (page: PageQuery) => Promise<ResponseEnvelope<FollowUpRow[]>>) =>
  async ({ content = '' }: FollowUpForm & { content?: string }): Promise<Standing[] | undefined> => {
    const { data } = await ask(firstPage)
    return data
      ?.filter(row => (row.content ?? '') === content)
      .map(row => ({
        says: `${row.statusName ?? '跟进'} ${content}`.trim(),
        by: row.follower,
        at: row.createTime,
      }))
  }

/** For a `ReviewForm`: the latest application to give a lead or a work order up, once it is decided. */
export const latestReview = ({ data }: ResponseEnvelope<DefeatRecord[]>): Standing[] =>
  (data ?? [])
    .slice(0, 1)
    .filter(({ status }) => status !== 1)
    .map(row => ({ says: String(row.statusName ?? '审核') }))
