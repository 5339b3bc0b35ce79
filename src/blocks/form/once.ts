import { getSaleList } from '@/common/api/module/clueManage'
import { inBackground, inRegion, type ResponseEnvelope } from '@/common/api/request'
import type { DefeatRecord } from '@/common/api/types/approvalManage'
import type {
  FollowUpForm,
  FollowUpRow,
  Id,
  ListViewQuery,
  PageQuery,
  ScopeQuery,
} from '@/common/api/types/common'
import { same } from '@/common/helpers/same'
import { today } from '@/common/helpers/tools'
import { askAcrossBreaks } from '@/host/line'
import { modal } from '@/runtime'
import { firstPage } from '../list/pagedList'

/** What stands where something was sent, as the user is told of it: only he knows whether it is his. */
export interface Standing {
  /** "定金 5000元" */
  says: string
  by?: unknown
  at?: unknown
}

/** Finds what equals that which was sent. Nothing at all in place of a list: nobody can know. */
export type LookUp<Sent> = (sent: Sent) => Promise<Found>
type Found = readonly Standing[] | null | undefined

/** What stands of all that was sent without an answer, in whatever region: the scope may be that of another store. */
export function lookFor<Sent>(sent: Sent[], lookUp: LookUp<Sent>): Promise<Found[]> {
  const lookUps = () => inBackground(() => inRegion('null', () => Promise.all(sent.map(lookUp))), true)
  // The next tap may come within the same break: the question waits for what is true.
  return askAcrossBreaks(lookUps).catch(() => [undefined])
}

/** The words in which the user is told of what stands there, and asked whether to send again. */
export interface Voice {
  says(by: unknown, what: string): string
  again: string
  enough: string
  /** Asked where nobody can know what stands there. */
  unknown: string
}
export const booking: Voice = {
  says: (by, what) => `${by}已提交“${what}”`,
  again: '再次提交',
  enough: '不提交',
  unknown: '无法确认上次提交是否成功，再次提交可能重复，是否继续？',
}
/** Sent again, it would decide the next step. */
export const approval: Voice = {
  says: (by, what) => `${by}审批：${what}`,
  again: '继续审批',
  enough: '不继续',
  unknown: '无法确认上次审批是否成功，是否继续审批？',
}

/** Whether it has arrived, as the user says, or may be sent again. Closed without an answer, the question stays open. */
export async function askWhoseItIs(
  lists: Found[],
  isChanged: boolean,
  voice: Voice,
): Promise<'arrived' | 'open' | 'unknown'> {
  const { again: confirmText, enough: cancelText, unknown: content } = voice
  const lines = linesOf(lists, voice)
  if (lines.length) {
    const question = {
      content: [...lines, ...(isChanged ? ['之后的修改尚未提交'] : []), `是否${confirmText}？`].join('\n'),
      cancelText,
      confirmText,
      confirmColor: 'var(--color-danger)',
    }
    const sendsAgain = await modal(question)
    return sendsAgain === undefined ? 'unknown' : sendsAgain ? 'open' : 'arrived'
  }
  return lists.every(list => list) || (await modal({ content, confirmText })) ? 'open' : 'unknown'
}

/** Several look-ups may find the same rows. Within one, equal lines are so many rows. */
function linesOf(lists: Found[], voice: Voice): string[] {
  const lines: string[] = []
  for (const list of lists) {
    const known = [...lines]
    for (const line of (list ?? []).map(it => sentence(it, voice))) {
      const at = known.indexOf(line)
      if (at < 0) lines.push(line)
      else known.splice(at, 1)
    }
  }
  return lines
}

/** "10:05 小王已提交“定金 5000元”"; a day other than today is named. */
export function sentence({ says, by, at }: Standing, voice: Voice): string {
  const time = String(at ?? '').replaceAll('/', '-')
  return `${time.replace(today(), '')} ${voice.says(by ?? '', says)}`.trim()
}

/** A text as it is compared: the service may trim it, and break its lines in its own way. */
export const lettersOf = (text: unknown) => String(text ?? '').replace(/\s/g, '')

/** For `useSave({ once })` of what is known by its name alone: those that are called like it. */
export const called = <Row extends object>(
  name: unknown,
  rows: Row[] | null | undefined,
  field = 'name' as keyof Row,
): Standing[] | undefined =>
  rows?.filter(row => lettersOf(row[field]) === lettersOf(name)).map(row => ({ says: String(row[field]) }))

/** For `useSave({ once })`: the rows of a configurable list with a VIN, number or name, in the store of what was sent. */
export const searched = <Row>(
  getList: (query: ListViewQuery) => Promise<ResponseEnvelope<Row[]>>,
  keywords: string | undefined,
  { storeId }: ScopeQuery,
) => getList({ listId: '', storeId, keywords, ...firstPage }).then(({ data }) => data)

/** For `useSave({ once })` of a customer who becomes a lead: the latest one of his, in whatever store. */
export async function latestLead(customerId: Id): Promise<Standing[] | undefined> {
  const { data } = await getSaleList({ customerId, ...firstPage })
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
  if (data?.some(({ status }) => same(status, 1))) return []
  return data?.slice(0, 1).map(row => ({ says: String(row.statusName ?? '已审核') }))
}
