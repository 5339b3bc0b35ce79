import { sendHttpRequest, type HttpRequest } from '@/host/http'
import { secureStorage, storage } from '@/host/storage'
import { openLoading, toast, queueToast } from '@/runtime'
import { settings } from '@/settings'

/** The body of every answer. */
export interface ResponseEnvelope<Data = unknown> {
  /** "00000" on the gateway; 0 or more on the legacy web API. */
  code: string | number
  msg?: string
  message?: string
  data: Data | null
  /** Number of all rows of a paged gateway list. */
  total?: number
  /** The same on the legacy web API. */
  totalCount?: number
  /** A second payload of some answers: counts, status lists. */
  extraInfo?: unknown
}

/** Fields that a call may put among its parameters and that stay in the client. */
export interface RequestOptions {
  header?: Record<string, string>
  hideLoading?: boolean
  hideErrorToast?: boolean
  /** No region of the current scope is added. */
  regionDisabled?: boolean
}

/** Rejected in place of the answer when the user who asked has signed out in the meantime. */
export const sessionEndedError = { code: 'outdated', data: undefined }

export const tokenKey = '_qd_user_token_'
const permVersionKey = '_qd_perm_version_'

/** What the layer asks of the rest of the app, which stands on it. Set once, at the start. */
export const requestHooks = {
  getRegionId: (): string | number => '',
  onPermissionsChanged: () => {},
  /** The service no longer knows the token, or asks for one where there is none. */
  onSessionExpired: () => {},
}

/** Rises when a session ends: answers that were asked for before it are dropped. */
let session = 0
export const ignorePendingResponses = () => void session++

/** What a call carries while nobody is signed in. */
export const getClientAuthorization = () => `Basic ${btoa(settings.clientCredential)}`

let quiet: RequestOptions = {}

/**
 * Runs what loads by itself, such as a list's next page: the requests that it sends at once show no loading box, which
 * would take the screen from under the user's finger. `hideErrorToast`: nor does anybody need to hear of a failure.
 */
export function requestInBackground<Result>(run: () => Result, hideErrorToast = false): Result {
  const around = quiet
  quiet = { hideLoading: true, hideErrorToast: hideErrorToast || around.hideErrorToast }
  try {
    return run()
  } finally {
    quiet = around
  }
}

let heldRegion: string | number | undefined

/** The requests that `run` sends at once take this region in place of the current one. */
export function requestInRegion<Result>(region: string | number, run: () => Result): Result {
  const around = heldRegion
  heldRegion = region
  try {
    return run()
  } finally {
    heldRegion = around
  }
}

/** Whether the service has said no. After any other failure nobody knows what became of the request. */
export const isErrorResponse = (failure: unknown): boolean =>
  !(failure instanceof Error) && !!(failure as Partial<ResponseEnvelope> | undefined)?.code

/** Whether it says no to the question itself: a right, a sign-in or a faulty service tells nothing of the record. */
export const isNotFound = (failure: unknown): boolean =>
  isErrorResponse(failure) && /^A04/.test(String((failure as ResponseEnvelope).code))

/** A question of the service, which only the asking screen can put to the user: undefined for any other answer. */
export function getWarning(answer: unknown): ResponseEnvelope | undefined {
  const { data } = (answer ?? {}) as { data?: ResponseEnvelope | null }
  return data && questions.includes(String(data.code)) && 'statusCode' in (answer as object)
    ? data
    : undefined
}
const questions = ['A0413', 'A0414']

/** For an answer that says nothing without its data: one that lacks them is a refusal, and the user hears of it. */
export function requireData<Data>(answer: ResponseEnvelope<Data>): ResponseEnvelope<Data> & { data: Data } {
  const { data } = answer
  if (data !== null && data !== undefined) return { ...answer, data }
  toast('数据返回失败')
  throw answer
}

type Method = HttpRequest['method']
type Params = object | undefined

export const requestGet = <Data>(path: string, params?: Params) => request<Data>('GET', path, params)
export const requestPost = <Data>(path: string, params?: Params) => request<Data>('POST', path, params)
export const requestPut = <Data>(path: string, params?: Params) => request<Data>('PUT', path, params)
export const requestDelete = <Data>(path: string, params?: Params) => request<Data>('DELETE', path, params)

async function request<Data>(method: Method, path: string, given: Params): Promise<ResponseEnvelope<Data>> {
  const sent = unpack(path, given)
  const { header, hideLoading = quiet.hideLoading, hideErrorToast = quiet.hideErrorToast, body } = sent
  const url = /https?:\/\//.test(path) ? path : settings.baseUrl + path
  const token = secureStorage.get(tokenKey)
  const headers: Record<string, string> = { 'content-type': 'application/json', ...header }
  if (isOwnAddress(url)) headers.Authorization ??= token || getClientAuthorization()

  const sentIn = session
  const endLoading = hideLoading ? undefined : openLoading('加载中...')
  const report = (text: string) => hideErrorToast || queueToast(text)
  let answer
  try {
    answer = await sendHttpRequest(compose(method, url, headers, body))
  } catch (failure) {
    if (sentIn !== session) throw sessionEndedError
    report('网络请求失败！')
    throw failure
  } finally {
    endLoading?.()
  }
  if (sentIn !== session) throw sessionEndedError

  const envelope = (parseJson(answer.text) ?? {}) as ResponseEnvelope<Data>
  if (answer.status !== 200) {
    report(`错误码：${answer.status}`)
    // From 500 on nobody knows what became of the request: whatever the body says, that is no answer.
    throw { ...envelope, code: answer.status < 500 ? envelope.code || answer.status : '' }
  }
  comparePermissions(answer.header('Perm-Version'))

  const { code } = envelope
  if (code === '00000' || (url.includes(settings.sassV5) && isSuccessCode(code))) return envelope
  if (questions.includes(String(code))) {
    return { statusCode: answer.status, data: envelope } as unknown as ResponseEnvelope<Data>
  }
  // Only the sign-in that is still in use can end: a call in the name of a former one says nothing about it.
  const isPresent = headers.Authorization === (secureStorage.get(tokenKey) || getClientAuthorization())
  if (code === 'A0230' && isPresent) requestHooks.onSessionExpired()
  // Before the sign-in nothing can end: there it is a refusal like any other.
  const isTold = code === 'A0230' ? !token : !['A0205', 'A0211', 'A0412'].includes(String(code))
  if (isTold) report(envelope.msg || envelope.message || '数据返回失败')
  throw envelope
}

/** Takes the control fields out of a copy of the parameters and adds the region of the current scope. */
function unpack(path: string, given: Params): RequestOptions & { body?: object } {
  if (!given || Array.isArray(given)) return { body: given }
  const { header, hideLoading, hideErrorToast, ...body } = given as RequestOptions & Record<string, unknown>
  if (!/https?:\/\//.test(path)) {
    if (!body.regionId) {
      if (body.regionDisabled) delete body.regionDisabled
      else body.regionId = heldRegion ?? requestHooks.getRegionId()
    }
    // The text "null" says that there is none: not even that of the scope.
    for (const id of ['regionId', 'storeId']) if (!body[id] || body[id] === 'null') delete body[id]
  }
  return { header, hideLoading, hideErrorToast, body }
}

export const isSuccessCode = (code: unknown) => code !== '' && code !== null && Number(code) >= 0

function compose(method: Method, url: string, headers: Record<string, string>, body?: object): HttpRequest {
  if (!body) return { method, url, headers }
  if (method === 'GET') {
    const query = fields(body)
    return { method, url: query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url, headers }
  }
  const asForm = headers['content-type'] === 'application/x-www-form-urlencoded'
  return { method, url, headers, body: asForm ? fields(body) : JSON.stringify(body) }
}

/** "name=value&…" for queries and forms. What is absent is left out; lists are joined by commas. */
function fields(values: object): string {
  return Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&')
}

export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** The token is for the service alone. */
function isOwnAddress(url: string): boolean {
  const { baseUrl, sassV5, videoUrl, statisticsUrl } = settings
  return [baseUrl, sassV5, videoUrl, statisticsUrl].some(address => url.startsWith(address))
}

function comparePermissions(version: string | null): void {
  if (!version) return
  const known = storage.get<string>(permVersionKey)
  if (version === known) return
  storage.set(permVersionKey, version)
  if (known) requestHooks.onPermissionsChanged()
}
