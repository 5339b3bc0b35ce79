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
  /**
   * Requests the record. If the screen was opened without an id, this is undefined, false or '', and nothing is
   * requested.
   */
  load: (() => Promise<ResponseEnvelope<Data>>) | undefined | false | ''
  /** False: the record is not loaded before the first call of `reload()`. */
  autoLoad?: boolean
  /** Returns the default values if the server has no such record yet. */
  createDefault?(): Data
  /**
   * Events that reload the record. If this option is set, even to [], the record can also reload when the user returns to
   * its screen: if something was saved in the meantime, or if the data are more than a minute old.
   */
  refreshOn?: readonly (keyof AppEvents)[]
  /** Called with the record each time it has loaded. */
  onLoaded?(record: Data): void
  /** Returns the title of the record. The title bar shows it, unless the user has scrolled down. */
  getTitle?(record: Data): string | null | undefined
}

export interface ReloadOptions {
  /** Removes the current data at once, because the new data belong to something else, such as another store. */
  clear?: boolean
  /** Keeps the selected tab and the scroll position. */
  keepPosition?: boolean
  /** Shows neither the loading overlay nor an error message. Also keeps the selected tab and the scroll position. */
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

/**
 * Combines several responses to one record:
 * `load: () => combineResponses({ order: getOrder({ id }), photos: getPhotos({ id }) })`.
 */
export async function combineResponses<Parts extends object>(requests: {
  [Part in keyof Parts]: Promise<ResponseEnvelope<Parts[Part]>>
}): Promise<ResponseEnvelope<{ [Part in keyof Parts]: Parts[Part] | null }>> {
  const responses = await Promise.all(Object.values<Promise<ResponseEnvelope<unknown>>>(requests))
  const parts = Object.keys(requests).map((name, index) => [name, responses[index]!.data])
  // A failed request would have thrown an error, so every response has a code for success.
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
 * Loads the record that a screen shows. Reloads it when the user pulls the screen down, and on refresh events. If several
 * requests are pending, only the response to the latest request is used.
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
   * Loads the record again. Resolves to whether it has loaded. If a newer reload replaces this one, resolves to the
   * result of the newer one.
   */
  function reload(reloadOptions: ReloadOptions = {}): Promise<boolean> {
    latestReload = loadRecord(reloadOptions)
    return latestReload
  }

  /** Requests the record and shows it. The response is dropped if a newer request has been sent in the meantime. */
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
      // Loading has ended. The state 'empty' is visible only while there are no data.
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
      // If `onLoaded` has thrown, the screen can't show the new record. Show the previous one again.
      data.value = previousData
      state.value = 'failed'
      return false
    } finally {
      if (request === latestRequest) blocksScreen.value = false
    }
  }

  /**
   * Whether the user must wait for a reload when they return to the screen. Otherwise they could work with outdated data.
   * For a silent reload they wait only if something was saved after the data were loaded, or if the data are too old.
   */
  function mustBlockScreen(isSilent = false): boolean {
    if (!data.value || !options.refreshOn) return false
    // Never interrupt a user who is already working on this screen.
    if (acceptsTaps()) return false
    const hasNewSave = dataRequest.value.finishedSaves !== countFinishedSaves()
    return !isSilent || hasNewSave || isDataTooOld()
  }

  /** Calls `onLoaded`. After a silent reload, the requests that `onLoaded` sends are silent, too. */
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

  /** Reloads the record if something was saved after the latest request, or if this request was sent too long ago. */
  function refreshIfOutdated(): void {
    if (!data.value || !options.refreshOn) return
    const hasNewSave = latestRequest.finishedSaves !== countFinishedSaves()
    // A reload because of a save may still be pending. It must not be replaced just because a minute has passed.
    const isRequestAfterSave = latestRequest.finishedSaves !== dataRequest.value.finishedSaves
    const maxAgeMs = isRequestAfterSave ? outdatedAfterMs : upToDateForMs
    if (hasNewSave || Date.now() - latestRequest.sentAt > maxAgeMs) refresh({ silent: true })
  }

  /** Called when the user returns to the screen. Repeats a failed reload, and reloads outdated data. */
  function onScreenShown(): void {
    // Repeat a failed reload. Otherwise the user would think that the data are up to date, and could miss a payment.
    const hasReloadFailed = data.value && state.value === 'failed'
    if (hasReloadFailed) refresh({ silent: latestRequest.keepsPosition })
    else refreshIfOutdated()
  }

  /** Called when the phone is online again. */
  function retryAfterReconnect(): void {
    if (state.value === 'failed') void reload({ silent: true })
  }

  /** Called when the screen is closed: responses that are received later have no effect. */
  function dropPendingResponses(): void {
    // A response is used only if its request is still `latestRequest`. With this copy, no pending request is.
    latestRequest = { ...latestRequest }
    latestReload = Promise.resolve(false)
  }

  // With `autoLoad: false`, the user can't load the record by pulling the screen down before the first `reload()`.
  onPullDown(() => latestRequest.sentAt && reload())
  onShow(onScreenShown)
  onScopeDispose(onLateSave(() => page.isTop() && refreshIfOutdated()))
  onScopeDispose(onReconnect(retryAfterReconnect))
  onScopeDispose(dropPendingResponses)
  useRefresh(options.refreshOn, () => reload())
  // The loading overlay keeps the user from opening a form with outdated data. Saving it could overwrite newer data.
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
