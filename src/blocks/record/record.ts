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

export interface RecordOptions<Data> {
  /** Requests the record. Undefined, false or '' if the screen was opened without an id: then nothing is requested. */
  load: (() => Promise<ResponseEnvelope<Data>>) | undefined | false | ''
  /** False: the record is not loaded before the first call of `reload()`. */
  autoLoad?: boolean
  /** Returns the data to start with if the server has no such record yet. */
  createDefault?(): Data
  /**
   * Events that reload the record. With this option, even with an empty list, the record also reloads when its screen is
   * shown again, if something was saved since or if the data are more than a minute old.
   */
  refreshOn?: readonly (keyof AppEvents)[]
  /** Called with the record each time it has loaded. */
  onLoaded?(record: Data): void
  /** Returns the title of the record. The title bar shows it until the user scrolls down, then the title of the screen. */
  getTitle?(record: Data): string | null | undefined
}

export interface ReloadOptions {
  /** Removes the current data at once, because the new data belong to something else, such as another store. */
  clear?: boolean
  /** Keeps the selected tab and the scroll position. */
  keepPosition?: boolean
  /** Keeps tab and scroll position, and shows neither the loading overlay nor an error message. */
  silent?: boolean
}

/** When the user has scrolled this far, in pixels, the title bar shows the title of the screen. */
const titleScrollDistance = 10
/** A record that other users change is not reloaded if its data are younger than this. */
const upToDateForMs = 60_000
/** Data older than this must be reloaded before the user continues to work with them. */
export const outdatedAfterMs = 10 * 60_000

/** Returns the response with an empty list if the server has left the list out. */
export const ensureListData = <Row>(response: ResponseEnvelope<Row[]>) => ({
  ...response,
  data: response.data ?? [],
})

/** Loads several parts as one record: `load: () => combineResponses({ order: getOrder({ id }), photos: getPhotos({ id }) })`. */
export async function combineResponses<Parts extends object>(requests: {
  [Part in keyof Parts]: Promise<ResponseEnvelope<Parts[Part]>>
}): Promise<ResponseEnvelope<{ [Part in keyof Parts]: Parts[Part] | null }>> {
  const responses = await Promise.all(Object.values<Promise<ResponseEnvelope<unknown>>>(requests))
  const parts = Object.keys(requests).map((name, index) => [name, responses[index]!.data])
  return { code: responses[0]!.code, data: Object.fromEntries(parts) }
}

/**
 * Loads the record that a screen shows: at once, when the user pulls the screen down, and on refresh events. If several
 * requests are pending, only the response to the latest one is used.
 */
export function useRecord<Data>(options: RecordOptions<Data>) {
  const data = shallowRef<Data>()
  const state = ref<'loading' | 'failed' | 'empty'>('empty')
  const page = usePage()
  /**
   * `sentAt` is a `Date.now()`, because `performance.now()` stops while the phone sleeps. `finishedSaves` is the number of
   * saves that had finished when the request was sent.
   */
  let latestRequest = { sentAt: 0, finishedSaves: 0, keepsPosition: false }
  /** The request that returned the current data. */
  let dataRequest = latestRequest
  /** Whether the current data came from a reload that keeps the selected tab and the scroll position. */
  const keepsPosition = ref(false)
  let latestReload = Promise.resolve(false)
  /** Whether the user must wait for the pending reload, because the current data are outdated. */
  const mustWait = ref(false)
  const isDataOld = () => Date.now() - dataRequest.sentAt > outdatedAfterMs
  const acceptsTaps = () => page.isTop() && !page.state.ignoresTaps

  /**
   * Loads the record again. Resolves to whether it has loaded. If a newer reload replaces this one, resolves to the result
   * of the newer one.
   */
  const reload = (reloadOptions: ReloadOptions = {}): Promise<boolean> =>
    (latestReload = loadRecord(reloadOptions))

  async function loadRecord(reloadOptions: ReloadOptions): Promise<boolean> {
    const { load } = options
    if (!load) return false
    if (reloadOptions.clear) data.value = undefined
    const isDataUsable =
      reloadOptions.silent && !isDataOld() && dataRequest.finishedSaves === countFinishedSaves()
    if (data.value && options.refreshOn && !isDataUsable && !acceptsTaps()) mustWait.value = true
    const requestKeepsPosition = !!(reloadOptions.silent || reloadOptions.keepPosition)
    const request = (latestRequest = {
      sentAt: Date.now(),
      finishedSaves: countFinishedSaves(),
      keepsPosition: requestKeepsPosition,
    })
    // After a failed reload, the screen shows the failure until a reload succeeds.
    if (!data.value || state.value !== 'failed') state.value = 'loading'
    const previousData = data.value
    try {
      const response = await (page.isTop() && !reloadOptions.silent
        ? load()
        : requestInBackground(load, reloadOptions.silent))
      if (request !== latestRequest) return latestReload
      state.value = 'empty'
      const record = response.data ?? options.createDefault?.()
      // The current data stay if the response contains no record.
      if (!record) return false
      keepsPosition.value = requestKeepsPosition
      data.value = record
      dataRequest = request
      const notifyScreen = () => options.onLoaded?.(record)
      if (reloadOptions.silent) requestInBackground(notifyScreen, true)
      else notifyScreen()
      return true
    } catch (error) {
      logError(error)
      if (request !== latestRequest) return latestReload
      // Also reached if `onLoaded` throws: then the screen can't show the new record, and the previous one stays.
      data.value = previousData
      state.value = 'failed'
      return false
    } finally {
      if (request === latestRequest) mustWait.value = false
    }
  }

  let isDeletionResponseLost = false
  /**
   * For the `catch` of a deletion. Throws the error again, unless the record is gone: the server may have deleted it
   * although its response was lost. After an error response the record still exists, except if the response to an earlier
   * attempt was lost.
   */
  async function rethrowUnlessDeleted(deletionError: unknown): Promise<void> {
    const { load } = options
    isDeletionResponseLost ||= !isErrorResponse(deletionError)
    if (!load || !isDeletionResponseLost) throw deletionError
    const hasData = ({ data }: ResponseEnvelope<Data>) => !!data
    if (await requestInBackground(load, true).then(hasData, error => !isNotFound(error))) throw deletionError
  }

  const refresh = (silent: boolean) => {
    if (options.refreshOn && isDataOld()) mustWait.value = true
    void reload({ silent })
  }
  const refreshIfNeeded = () => {
    // If the latest request was sent because of a save, it is not replaced only because a minute has passed.
    const isOverdue =
      Date.now() - latestRequest.sentAt >
      (latestRequest.finishedSaves === dataRequest.finishedSaves ? upToDateForMs : outdatedAfterMs)
    if (
      data.value &&
      options.refreshOn &&
      (isOverdue || latestRequest.finishedSaves !== countFinishedSaves())
    )
      refresh(true)
  }
  onPullDown(() => latestRequest.sentAt && reload())
  // A reload may have failed while another screen covered this one. Repeat it, otherwise the user takes the outdated data
  // for the current ones and misses a payment, for example.
  onShow(() =>
    data.value && state.value === 'failed' ? refresh(latestRequest.keepsPosition) : refreshIfNeeded(),
  )
  onScopeDispose(onLateSave(() => page.isTop() && refreshIfNeeded()))
  onScopeDispose(onReconnect(() => void (state.value === 'failed' && reload({ silent: true }))))
  onScopeDispose(() => {
    // A new object makes every pending request an older one, so that its response is dropped.
    latestRequest = { ...latestRequest }
    latestReload = Promise.resolve(false)
  })
  useRefresh(options.refreshOn, () => reload())
  // The loading overlay keeps the user from opening a form with outdated data, which could overwrite newer data when saved.
  watch(
    () => mustWait.value && acceptsTaps(),
    (showsLoading, _, onCleanup) => showsLoading && onCleanup(openLoading('加载中...')),
  )
  if (options.getTitle) {
    const screenTitle = page.title
    const isScrolled = ref(false)
    onScroll(top => (isScrolled.value = top > titleScrollDistance))
    watch([data, isScrolled], () => {
      page.title = (!isScrolled.value && data.value && options.getTitle!(data.value)) || screenTitle
    })
  }
  if (options.autoLoad !== false) void reload()

  const loaded = computed(() => data.value !== undefined)
  /** What `LoadStatus` shows: that the record is loading, that loading has failed, or that a list has no rows. */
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
    loadMore: () => reload({ keepPosition: latestRequest.keepsPosition }),
    rethrowUnlessDeleted,
  })
}

export type LoadedRecord<Data> = ReturnType<typeof useRecord<Data>>
