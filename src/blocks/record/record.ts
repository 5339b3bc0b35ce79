import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { requestInBackground, type ResponseEnvelope } from '@/common/api/request'
import { logError } from '@/common/helpers/logError'
import { onReconnect } from '@/host/connection'
import {
  onLateSave,
  onPullDown,
  onShow,
  openLoading,
  countFinishedSaves,
  usePage,
  useRefresh,
  type AppEvents,
} from '@/runtime'
import { createDeletionCheck } from './deletionCheck'
import { useRecordTitle } from './recordTitle'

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

/** If the data of a record are younger than this, they are not reloaded when the user returns to the screen. */
const upToDateForMs = 60_000
/** If the data of a record are older than this, the user must wait for a reload before they continue to work. */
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

interface RecordRequest {
  /** When the request was sent. Measured with `Date.now()`, because `performance.now()` stops while the phone sleeps. */
  sentAt: number
  /** How many saves had finished when the request was sent. */
  finishedSaves: number
  /** Whether the selected tab and the scroll position stay when the response has loaded. */
  keepsPosition: boolean
}

/**
 * Loads the record that a screen shows: at once, when the user pulls the screen down, and on refresh events. If several
 * requests are pending, only the response to the latest one is used.
 */
export function useRecord<Data>(options: RecordOptions<Data>) {
  const page = usePage()
  const data = shallowRef<Data>()
  const state = ref<'loading' | 'failed' | 'empty'>('empty')
  let latestRequest: RecordRequest = { sentAt: 0, finishedSaves: 0, keepsPosition: false }
  /** The request that returned the current data. */
  const dataRequest = shallowRef(latestRequest)
  /** The result of the latest reload. Reloads that were replaced by it resolve to the same result. */
  let latestReload = Promise.resolve(false)
  /** Whether a loading overlay blocks the screen until the latest request has finished, because the data are outdated. */
  const blocksScreen = ref(false)

  const isDataTooOld = () => Date.now() - dataRequest.value.sentAt > outdatedAfterMs
  const acceptsTaps = () => page.isTop() && !page.state.ignoresTaps

  /**
   * Loads the record again. Resolves to whether it has loaded. If a newer reload replaces this one, resolves to the result
   * of the newer one.
   */
  function reload(reloadOptions: ReloadOptions = {}): Promise<boolean> {
    latestReload = loadRecord(reloadOptions)
    return latestReload
  }

  async function loadRecord({ clear, keepPosition, silent }: ReloadOptions): Promise<boolean> {
    const { load } = options
    if (!load) return false
    if (clear) data.value = undefined
    if (mustBlockScreen(silent)) blocksScreen.value = true
    const request: RecordRequest = {
      sentAt: Date.now(),
      finishedSaves: countFinishedSaves(),
      keepsPosition: !!(silent || keepPosition),
    }
    latestRequest = request
    // After a failed reload, the screen shows the failure until a reload succeeds.
    if (!data.value || state.value !== 'failed') state.value = 'loading'
    const previousData = data.value
    try {
      const showsLoading = page.isTop() && !silent
      const response = await (showsLoading ? load() : requestInBackground(load, { hideErrorToast: silent }))
      if (request !== latestRequest) return latestReload
      state.value = 'empty'
      const record = response.data ?? options.createDefault?.()
      // The current data stay if the response contains no record.
      if (!record) return false
      dataRequest.value = request
      data.value = record
      notifyScreen(record, silent)
      return true
    } catch (error) {
      logError(error)
      if (request !== latestRequest) return latestReload
      // Also reached if `onLoaded` throws: then the screen can't show the new record, and the previous one stays.
      data.value = previousData
      state.value = 'failed'
      return false
    } finally {
      if (request === latestRequest) blocksScreen.value = false
    }
  }

  /**
   * Whether the user must wait for a reload that starts while the screen is covered or has just been shown again. Otherwise
   * they could continue with outdated data. For a silent reload they wait only if something was saved since the data were
   * loaded, or if the data are too old.
   */
  function mustBlockScreen(isSilent = false): boolean {
    if (!data.value || !options.refreshOn || acceptsTaps()) return false
    const hasNewSave = dataRequest.value.finishedSaves !== countFinishedSaves()
    return !isSilent || hasNewSave || isDataTooOld()
  }

  /** Calls `onLoaded`. What the screen then loads is as silent as the reload. */
  function notifyScreen(record: Data, isSilent = false): void {
    const notify = () => options.onLoaded?.(record)
    if (isSilent) requestInBackground(notify, { hideErrorToast: true })
    else notify()
  }

  /** Reloads the record for a user who has returned to the screen. If the data are too old, the user must wait. */
  function refresh({ silent }: ReloadOptions): void {
    if (options.refreshOn && isDataTooOld()) blocksScreen.value = true
    void reload({ silent })
  }

  /** Reloads the record if something was saved since the latest request, or if that request is too long ago. */
  function refreshIfOutdated(): void {
    if (!data.value || !options.refreshOn) return
    const hasNewSave = latestRequest.finishedSaves !== countFinishedSaves()
    // A reload that was started because of a save may still be pending. It is not replaced just because a minute has passed.
    const isRequestAfterSave = latestRequest.finishedSaves !== dataRequest.value.finishedSaves
    const maxAgeMs = isRequestAfterSave ? outdatedAfterMs : upToDateForMs
    if (hasNewSave || Date.now() - latestRequest.sentAt > maxAgeMs) refresh({ silent: true })
  }

  function onScreenShown(): void {
    // A reload may have failed while another screen covered this one. Repeat it, otherwise the user takes the outdated data
    // for the current ones and misses a payment, for example.
    const hasReloadFailed = data.value && state.value === 'failed'
    if (hasReloadFailed) refresh({ silent: latestRequest.keepsPosition })
    else refreshIfOutdated()
  }

  function retryAfterReconnect(): void {
    if (state.value === 'failed') void reload({ silent: true })
  }

  function dropPendingResponses(): void {
    // Only the response to `latestRequest` is used. The copy is a different object, so no pending request matches it.
    latestRequest = { ...latestRequest }
    latestReload = Promise.resolve(false)
  }

  // With `autoLoad: false`, pulling the screen down loads nothing before the first `reload()`.
  onPullDown(() => latestRequest.sentAt && reload())
  onShow(onScreenShown)
  onScopeDispose(onLateSave(() => page.isTop() && refreshIfOutdated()))
  onScopeDispose(onReconnect(retryAfterReconnect))
  onScopeDispose(dropPendingResponses)
  useRefresh(options.refreshOn, () => reload())
  // The loading overlay keeps the user from opening a form with outdated data, which could overwrite newer data when saved.
  watch(
    () => blocksScreen.value && acceptsTaps(),
    (showsLoading, _, onCleanup) => {
      if (showsLoading) onCleanup(openLoading('加载中...'))
    },
  )
  if (options.getTitle) useRecordTitle(data, options.getTitle)
  if (options.autoLoad !== false) void reload()

  const loaded = computed(() => data.value !== undefined)
  /** Whether the current data were loaded by a reload that keeps the selected tab and the scroll position. */
  const keepsPosition = computed(() => dataRequest.value.keepsPosition)
  /** What `LoadStatus` shows: that the record is loading, that loading has failed, or that a list has no rows. */
  const loadStatus = computed(() => {
    if (!loaded.value || state.value === 'failed') return state.value
    return Array.isArray(data.value) && !data.value.length ? 'empty' : ''
  })
  /** Repeats the failed request when the user taps the button in `LoadStatus`. */
  const loadMore = () => reload({ keepPosition: latestRequest.keepsPosition })
  const rethrowUnlessDeleted = createDeletionCheck(options.load)
  return reactive({ data, loaded, keepsPosition, loadStatus, reload, loadMore, rethrowUnlessDeleted })
}

export type RecordSource<Data> = ReturnType<typeof useRecord<Data>>
