import { inBackground, isRefusal, type ResponseEnvelope } from '@/common/api/request'
import type {
  FollowUpForm,
  FollowUpRow,
  ListViewQuery,
  PageQuery,
  ScopeQuery,
} from '@/common/api/types/common'
import { modal, openLoading, toast } from '@/runtime'
import { useUserInfoStore } from '@/store'
import { firstPage } from '../list/pagedList'

/** A record or an amount that must not be made twice, and how it is found again. */
export interface Booked<Sent, Row extends object> {
  /** What the user has typed. */
  form(): Sent
  /** Where the record would stand, the newest at least. Nothing at all is a failure, not an empty list. */
  rows(): Promise<readonly Row[] | null | undefined>
  isIt(row: Row, sent: Sent): boolean
  /** A row names the one thing that it is for: whenever it was made, nothing may be sent for that again. */
  unique?: boolean
  /** How the user is told of it: "定金 5000元". */
  says(row: Row): string
  /** Who made it: an equal one by somebody else is not the user's own. */
  by?(row: Row): string | undefined
  /** The `data` of the answer that got lost, if `leave` needs it. */
  answer?(row: Row): unknown
  /** Takes over the record that was found, so that the next save changes it. Without this a changed form is not saved. */
  adopt?(row: Row): void
}

/** A record that was made although nobody had said so. */
export interface Found {
  /** The user has changed the form since. */
  isChanged: boolean
  says: string
  answer: unknown
  adopt?: () => void
}

/**
 * For `useSave({ once })`. When the answer to a save got lost, the record is looked for among those that were not there
 * just before, and nothing is sent until its fate is known.
 */
export function bookOnce<Sent, Row extends object>(booked: Booked<Sent, Row>) {
  /** What was sent and not answered, as text. */
  let lost: string[] = []
  /** What stood there before; undefined when that can't be read. */
  let before = booked.unique ? new Set<string>() : undefined
  let isAdopted = false
  const typed = () => JSON.stringify(booked.form())
  const nameOf = (row: Row) => String(('id' in row && row.id) || JSON.stringify(row))
  const read = () => inBackground(booked.rows, true)
  const ask = async (what: string) => (await modal({ content: `${what}，是否再次提交？` })) && 'send'

  return {
    /** Called just before each send. */
    async sending(): Promise<void> {
      if (isAdopted) return
      if (!lost.length && !booked.unique) {
        // Who may not read the list can make a record all the same.
        const rows = await read().catch(() => undefined)
        before = rows ? new Set(rows.map(nameOf)) : undefined
      }
      lost.push(typed())
    },

    /** The service has said yes, or no. */
    answered(isAccepted: boolean): void {
      if (isAccepted) lost = []
      else lost.pop()
    },

    /** Whether to send, before anything else is done; false: the user does not want to, or nobody can know. */
    async fate(): Promise<'send' | false | Found> {
      if (!lost.length) return 'send'
      const endLoading = openLoading('加载中...')
      let rows
      try {
        rows = await read()
      } catch (failure) {
        if (!isRefusal(failure)) {
          toast('网络请求失败！')
          return false
        }
      } finally {
        endLoading()
      }
      if (!rows) return ask('无法确认上次提交是否成功')

      const own = useUserInfoStore().userInfo.nickname
      const isOwn = (row: Row) => !booked.by?.(row) || booked.by(row) === own
      const found = rows.flatMap(row => {
        const sent = lost.find(it => booked.isIt(row, JSON.parse(it) as Sent))
        return sent === undefined || before?.has(nameOf(row)) ? [] : [{ row, sent }]
      })
      const [it] = [...found.filter(({ row }) => isOwn(row)), ...found]
      if (!it) return 'send'
      const { row, sent } = it
      if (!before || !isOwn(row)) return ask(`${booked.by?.(row) ?? ''}已提交过“${booked.says(row)}”`)
      lost = []
      return {
        isChanged: sent !== typed(),
        says: booked.says(row),
        answer: booked.answer?.(row) ?? null,
        adopt:
          booked.adopt &&
          (() => {
            isAdopted = true
            booked.adopt!(row)
          }),
      }
    },
  }
}

/** The `rows` of a record that a configurable list finds by a VIN or a phone number. */
export const searched = <Row>(
  getList: (query: ListViewQuery) => Promise<ResponseEnvelope<Row[]>>,
  keywords: string | undefined,
  { storeId, regionId }: ScopeQuery,
) => getList({ listId: '', storeId, regionId, keywords, ...firstPage }).then(({ data }) => data)

/** A new follow-up of a lead or work order. */
export const followUpOnce = <Form extends FollowUpForm & { content?: string }>(
  form: Form,
  ask: (page: PageQuery) => Promise<ResponseEnvelope<FollowUpRow[]>>,
) =>
  bookOnce({
    form: () => form,
    rows: () => ask(firstPage).then(({ data }) => data),
    isIt: ({ content }, sent) => (content ?? '') === (sent.content ?? ''),
    says: ({ statusName, content }) => `${statusName ?? '跟进'} ${content ?? ''}`.trim(),
    by: ({ follower }) => follower as string | undefined,
  })
