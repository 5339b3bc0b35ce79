import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { requestInBackground, isErrorResponse, isNotFound, type ResponseEnvelope } from '@/common/api/request'
import { logError } from '@/common/helpers/logError'
import { onReconnect } from '@/host/connection'
import {
  onLateSave,
  onPullDown,
  onScroll,
  onShow,
  openLoading,
  countFinishedSaves,
  usePage,
  useRefresh,
  type AppEvents,
} from '@/runtime'

export interface RecordOptions<Record> {
  /** Undefined, and nothing is asked, when the screen was opened without its subject. */
  load: (() => Promise<ResponseEnvelope<Record>>) | undefined | false | ''
  /** False: nothing loads before the first `reload()`. */
  autoLoad?: boolean
  /** For a record that may not exist yet: what its form begins with. */
  createDefault?(): Record
  /** A record that others change: it also loads anew when it shows again after anything was saved, or after a while. */
  refreshOn?: readonly (keyof AppEvents)[]
  /** After each answer that brought a record. */
  onLoaded?(record: Record): void
  /** The record's own title; the screen's stands in its place without one, and once its head has scrolled away. */
  getTitle?(record: Record): string | null | undefined
}

interface Reload {
  clear?: boolean
  keepPosition?: boolean
  silent?: boolean
}

const headHeight = 10
/** For so many ms a record that others change counts as up to date. */
const freshFor = 60_000
/** From then on it is taken for a former state: what is opened must not go on with it. */
export const outdatedAfterMs = 10 * 60_000

/** For a record that is a list: one that the service leaves out is an empty one. */
export const ensureListData = <Row>(answer: ResponseEnvelope<Row[]>) => ({
  ...answer,
  data: answer.data ?? [],
})

/** Several answers as one record: `load: () => together({ order: getOrder({ id }), photos: getPhotos({ id }) })`. */
export async function combineResponses<Parts extends object>(requests: {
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
  /**
   * The latest question: when it was asked, by `Date.now()`, since `performance.now()` stands still while the phone
   * sleeps; how many saves had ended; and whether it leaves the user his place, as its repetitions then do.
   */
  let asked = { at: 0, saves: 0, stays: false }
  /** The one that brought the present data. */
  let source = asked
  /** The present data came without a word: what the user looks at stays. */
  const keepsPosition = ref(false)
  let latest = Promise.resolve(false)
  /** The present data are a former state: a newer one was asked for while no tap could reach the screen. */
  const isFormer = ref(false)
  const isOld = () => Date.now() - source.at > outdatedAfterMs
  const takesTaps = () => page.isTop() && !page.state.ignoresTaps

  /**
   * Answers whether the present record has come; if overtaken, as the newer question does. `clear`: for a record of
   * another name, under which the old one must not stay. `stays`: what the user looks at does. `quiet`: so it does, and
   * nothing is said, and nobody waits for it unless something was saved or the data have grown old.
   */
  const reload = (how: Reload = {}): Promise<boolean> => (latest = ask(how))

  async function ask(how: Reload): Promise<boolean> {
    const { load } = options
    if (!load) return false
    if (how.clear) data.value = undefined
    const isUsable = how.silent && !isOld() && source.saves === countFinishedSaves()
    if (data.value && options.refreshOn && !isUsable && !takesTaps()) isFormer.value = true
    const stays = !!(how.silent || how.keepPosition)
    const question = (asked = { at: Date.now(), saves: countFinishedSaves(), stays })
    // One that could not be refreshed says so until it is.
    if (!data.value || state.value !== 'failed') state.value = 'loading'
    const before = data.value
    try {
      const answer = await (page.isTop() && !how.silent ? load() : requestInBackground(load, how.silent))
      if (question !== asked) return latest
      state.value = 'empty'
      const record = answer.data ?? options.createDefault?.()
      // An answer without a record says nothing new.
      if (!record) return false
      keepsPosition.value = stays
      data.value = record
      source = question
      const follow = () => options.onLoaded?.(record)
      if (how.silent) requestInBackground(follow, true)
      else follow()
      return true
    } catch (error) {
      logError(error)
      if (question !== asked) return latest
      // A record that its screen can't read has not loaded.
      data.value = before
      state.value = 'failed'
      return false
    } finally {
      if (question === asked) isFormer.value = false
    }
  }

  let isAnswerLost = false
  /**
   * For a removal that failed, perhaps only for want of an answer: what the service no longer knows is gone. A refusal
   * is one, unless an earlier answer got lost.
   */
  async function rethrowUnlessDeleted(failure: unknown): Promise<void> {
    const { load } = options
    isAnswerLost ||= !isErrorResponse(failure)
    if (!load || !isAnswerLost) throw failure
    const isThere = ({ data }: ResponseEnvelope<Record>) => !!data
    if (await requestInBackground(load, true).then(isThere, error => !isNotFound(error))) throw failure
  }

  const lookAgain = (silent: boolean) => {
    if (options.refreshOn && isOld()) isFormer.value = true
    void reload({ silent })
  }
  const follow = () => {
    // What a save has begun to load is not overtaken by a mere look.
    const isDue = Date.now() - asked.at > (asked.saves === source.saves ? freshFor : outdatedAfterMs)
    if (data.value && options.refreshOn && (isDue || asked.saves !== countFinishedSaves())) lookAgain(true)
  }
  onPullDown(() => asked.at && reload())
  // What could not be refreshed under another screen must not pass for the present state: a payment would seem missing.
  onShow(() => (data.value && state.value === 'failed' ? lookAgain(asked.stays) : follow()))
  onScopeDispose(onLateSave(() => page.isTop() && follow()))
  onScopeDispose(onReconnect(() => void (state.value === 'failed' && reload({ silent: true }))))
  onScopeDispose(() => {
    // No answer is that to the latest question any more.
    asked = { ...asked }
    latest = Promise.resolve(false)
  })
  useRefresh(options.refreshOn, () => reload())
  // What is opened from a former state would go on with it, and perhaps save it over the present one.
  watch(
    () => isFormer.value && takesTaps(),
    (waits, _, onCleanup) => waits && onCleanup(openLoading('加载中...')),
  )
  if (options.getTitle) {
    const own = page.title
    const scrolled = ref(false)
    onScroll(top => (scrolled.value = top > headHeight))
    watch([data, scrolled], () => {
      page.title = (!scrolled.value && data.value && options.getTitle!(data.value)) || own
    })
  }
  if (options.autoLoad !== false) void reload()

  const loaded = computed(() => data.value !== undefined)
  /** For a `LoadStatus`: how a record comes, that it could not be refreshed, or that a list has no rows. */
  const loadStatus = computed(() => {
    if (!loaded.value || state.value === 'failed') return state.value
    return Array.isArray(data.value) && !data.value.length ? 'empty' : ''
  })
  return reactive({
    data,
    loaded,
    keepsPosition,
    loadStatus,
    reload,
    loadMore: () => reload({ keepPosition: asked.stays }),
    rethrowUnlessDeleted,
  })
}

export type LoadedRecord<Record> = ReturnType<typeof useRecord<Record>>
