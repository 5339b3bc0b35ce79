import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { inBackground, isRefusal, isUnknown, type ResponseEnvelope } from '@/common/api/request'
import { logFault } from '@/common/helpers/logFault'
import { onLineBack } from '@/host/line'
import {
  onLateSave,
  onPullDown,
  onScroll,
  onShow,
  openLoading,
  savesEnded,
  usePage,
  useRefresh,
  type AppEvents,
} from '@/runtime'

export interface RecordOptions<Record> {
  /** Undefined, and nothing is asked, when the screen was opened without its subject. */
  load: (() => Promise<ResponseEnvelope<Record>>) | undefined | false | ''
  /** False: nothing loads before the first `reload()`. */
  auto?: boolean
  /** For a record that may not exist yet: what its form begins with. */
  start?(): Record
  /** A record that others change: it also loads anew when it shows again after anything was saved, or after a while. */
  refreshOn?: readonly (keyof AppEvents)[]
  /** After each answer that brought a record. */
  loaded?(record: Record): void
  /** The record's own title; the screen's stands in its place without one, and once its head has scrolled away. */
  title?(record: Record): string | null | undefined
}

interface Reload {
  clear?: boolean
  stays?: boolean
  quiet?: boolean
  usable?: boolean
}

const headHeight = 10
/** For so many ms a record that others change counts as up to date. */
const freshFor = 60_000
/** From then on it is taken for a former state: what is opened must not go on with it. */
export const oldAfter = 10 * 60_000

/** For a record that is a list: one that the service leaves out is an empty one. */
export const asList = <Row>(answer: ResponseEnvelope<Row[]>) => ({ ...answer, data: answer.data ?? [] })

/** Several answers as one record: `load: () => together({ order: getOrder({ id }), photos: getPhotos({ id }) })`. */
export async function together<Parts extends object>(requests: {
  [Part in keyof Parts]: Promise<ResponseEnvelope<Parts[Part]>>
}): Promise<ResponseEnvelope<{ [Part in keyof Parts]: Parts[Part] | null }>> {
  const answers = await Promise.all(Object.values<Promise<ResponseEnvelope<unknown>>>(requests))
  const parts = Object.keys(requests).map((part, at) => [part, answers[at]!.data])
  return { code: answers[0]!.code, data: Object.fromEntries(parts) }
}

/** One record of a screen: loaded at once, on pull-down and on refresh events; the latest question wins. */
export function useRecord<Record>(options: RecordOptions<Record>) {
  const data = shallowRef<Record>()
  const state = ref<'loading' | 'failed' | 'empty'>('empty')
  const page = usePage()
  let asked = 0
  let isAsking = false
  let savesSeen = 0
  /** When the latest question was asked, by `Date.now()`: `performance.now()` stands still while the phone sleeps. */
  let askedAt = 0
  /** When that was asked which brought the present data. */
  let dataFrom = 0
  /** Whether the latest question leaves the user his place: so do its repetitions. */
  let stays = false
  /** Whether nobody waits for it: nor for them, unless something is saved or the data have grown old. */
  let usable = false
  /** The present data came without a word: what the user looks at stays. */
  const quiet = ref(false)
  let latest = Promise.resolve(false)
  /** The present data are a former state: a newer one was asked for while no tap could reach the screen. */
  const isFormer = ref(false)
  const takesTaps = () => page.isTop() && !page.state.untouched

  /**
   * Answers whether the present record has come; if overtaken, as the newer question does. `clear`: for a record of
   * another name, under which the old one must not stay. `stays`: what the user looks at does. `quiet`: so it does, and
   * nothing is said. `usable`: nobody waits for the answer.
   */
  const reload = (how: Reload = {}): Promise<boolean> => (latest = ask(how))

  async function ask(how: Reload): Promise<boolean> {
    const { load } = options
    if (!load) return false
    if (how.clear) data.value = undefined
    if (data.value && options.refreshOn && !how.usable && !takesTaps()) isFormer.value = true
    const question = ++asked
    isAsking = true
    stays = !!(how.quiet || how.stays)
    usable = !!how.usable
    savesSeen = savesEnded()
    const from = (askedAt = Date.now())
    // One that could not be refreshed says so until it is.
    if (!data.value || state.value !== 'failed') state.value = 'loading'
    const before = data.value
    try {
      const answer = await (page.isTop() && !how.quiet ? load() : inBackground(load, how.quiet))
      if (question !== asked) return latest
      state.value = 'empty'
      const record = answer.data ?? options.start?.()
      // An answer without a record says nothing new.
      if (!record) return false
      quiet.value = stays
      data.value = record
      dataFrom = from
      const follow = () => options.loaded?.(record)
      if (how.quiet) inBackground(follow, true)
      else follow()
      return true
    } catch (error) {
      logFault(error)
      if (question !== asked) return latest
      // A record that its screen can't read has not loaded.
      data.value = before
      state.value = 'failed'
      return false
    } finally {
      if (question === asked) {
        isAsking = false
        isFormer.value = false
      }
    }
  }

  let isAnswerLost = false
  /**
   * For a removal that failed, perhaps only for want of an answer: what the service no longer knows is gone. A refusal
   * is one, unless an earlier answer got lost.
   */
  async function unlessGone(failure: unknown): Promise<void> {
    const { load } = options
    isAnswerLost ||= !isRefusal(failure)
    if (!load || !isAnswerLost) throw failure
    const isThere = ({ data }: ResponseEnvelope<Record>) => !!data
    if (await inBackground(load, true).then(isThere, error => !isUnknown(error))) throw failure
  }

  const isOld = () => Date.now() - dataFrom > oldAfter
  const isSaved = () => savesSeen !== savesEnded()
  const again = (quiet: boolean) => reload({ quiet, usable: usable && !isOld() && !isSaved() })
  const follow = () => {
    // A question that is under way may be that of a save: it is not overtaken by a mere look.
    const isDue = Date.now() - askedAt > (isAsking ? oldAfter : freshFor)
    if (!data.value || !options.refreshOn || !(isDue || isSaved())) return
    if (isOld()) isFormer.value = true
    void reload({ quiet: true, usable: !isSaved() })
  }
  onPullDown(() => asked && reload())
  // What could not be refreshed under another screen must not pass for the present state: a payment would seem missing.
  onShow(() => void (data.value && state.value === 'failed' && !isAsking ? again(stays) : follow()))
  onScopeDispose(onLateSave(() => page.isTop() && follow()))
  onScopeDispose(onLineBack(() => void (state.value === 'failed' && again(true))))
  onScopeDispose(() => {
    asked++
    latest = Promise.resolve(false)
  })
  useRefresh(options.refreshOn, () => reload())
  // What is opened from a former state would go on with it, and perhaps save it over the present one.
  watch(
    () => isFormer.value && takesTaps(),
    (waits, _, onCleanup) => waits && onCleanup(openLoading('加载中...')),
  )
  if (options.title) {
    const own = page.title
    const scrolled = ref(false)
    onScroll(top => (scrolled.value = top > headHeight))
    watch([data, scrolled], () => {
      page.title = (!scrolled.value && data.value && options.title!(data.value)) || own
    })
  }
  if (options.auto !== false) void reload()

  const loaded = computed(() => data.value !== undefined)
  /** For a `ListFooter`: how a record comes, that it could not be refreshed, or that a list has no rows. */
  const footer = computed(() => {
    if (!loaded.value || state.value === 'failed') return state.value
    return Array.isArray(data.value) && !data.value.length ? 'empty' : ''
  })
  return reactive({ data, loaded, quiet, footer, reload, more: () => reload({ stays }), unlessGone })
}

export type LoadedRecord<Record> = ReturnType<typeof useRecord<Record>>
