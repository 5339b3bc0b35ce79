import { defineRecords, type World } from './world'

/**
 * Makes requests to the stand-in back end fail, so that a developer or a test can check how the app reacts. They send
 * an object with one failure for each beginning of a path:
 *
 *     POST /standin/standin/failures {"erp-manage-vehicle/vehicle/app/getPage": {"code": "A0400", "msg": "…"}}
 *
 * They replace all previous failures, so an empty object ends them.
 */
export interface Failure {
  /** Code of an error response, which may also have `msg` and `data`. */
  code?: string | number
  msg?: string
  data?: unknown
  /** HTTP status. */
  status?: number
  /** Body of a response that isn't JSON. */
  text?: string
  /** Sends a successful response whose `data` is null. */
  nullData?: boolean
  /** Sends the real response, but removes everything except the ids from its records. */
  blank?: boolean
  /** Time in ms before the response is sent. */
  delay?: number
  /** Never sends a response. */
  silent?: boolean
  /** Ends the failure after this number of requests. */
  times?: number
}

export const failureRecords = defineRecords(() => new Map<string, Failure>())

interface FailureResponse {
  status: number
  body: unknown
}

/**
 * Returns the response that replaces the real one. Returns 'blank' if the real response should be sent without values,
 * and undefined if the request doesn't fail.
 */
export async function simulateFailure(
  world: World,
  path: string,
): Promise<FailureResponse | 'blank' | undefined> {
  const failure = takeFailure(world, path)
  if (!failure) return
  // This promise never ends, so the app never gets a response.
  if (failure.silent) return new Promise<never>(() => {})
  if (failure.delay) await new Promise(resolve => setTimeout(resolve, failure.delay))
  if (failure.blank) return 'blank'
  return createFailureResponse(failure, path)
}

/** Returns the failure that has been set for a path. If the failure has a limit (`times`), counts this use. */
function takeFailure(world: World, path: string): Failure | undefined {
  const failures = world.get(failureRecords)
  const [failingPath, failure] = [...failures].find(([pathStart]) => path.startsWith(pathStart)) ?? []
  if (failingPath === undefined || !failure) return
  if (failure.times !== undefined) {
    failure.times--
    if (failure.times <= 0) failures.delete(failingPath)
  }
  return failure
}

/** Creates the response of a failure. Returns undefined for a failure that only delays the real response. */
function createFailureResponse(failure: Failure, path: string): FailureResponse | undefined {
  const { status = 200, text, nullData, code, msg = '服务异常', data = null } = failure
  if (text !== undefined) return { status, body: text }
  if (nullData) {
    // The service "saaswebapi" has a different code for success.
    const successCode = path.startsWith('saaswebapi/') ? 0 : '00000'
    return { status, body: { code: successCode, msg: '', data } }
  }
  if (code !== undefined || status !== 200) return { status, body: { code: code ?? 'A0500', msg, data } }
}

/** Replaces all values of a record by null, except ids, codes and totals. Lists keep their length. */
export function removeAllButIds(data: unknown): unknown {
  if (Array.isArray(data)) return data.map(removeAllButIds)
  if (!data || typeof data !== 'object') return data
  const fields = Object.entries(data).map(([name, value]) => {
    const isList = Array.isArray(value) && /list|rows|records/i.test(name)
    if (isList) return [name, value.map(removeAllButIds)]
    const isKept = /id$|^(value|code|total)$/i.test(name)
    return [name, isKept ? value : null]
  })
  return Object.fromEntries(fields)
}
