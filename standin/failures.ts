import { defineRecords, type World } from './world'

/**
 * Lets requests fail. A developer or a test sends the failures of a world, by the beginning of the path:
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

/**
 * Returns the response that replaces the real one. Returns 'blank' if the real response should be sent without values,
 * and undefined if the request doesn't fail.
 */
export async function simulateFailure(
  world: World,
  path: string,
): Promise<{ status: number; body: unknown } | 'blank' | undefined> {
  const failures = world.get(failureRecords)
  const [failingPath, failure] = [...failures].find(([pathStart]) => path.startsWith(pathStart)) ?? []
  if (failingPath === undefined || !failure) return
  if (failure.times !== undefined && --failure.times <= 0) failures.delete(failingPath)
  if (failure.silent) return new Promise<never>(() => {})
  if (failure.delay) await new Promise(resolve => setTimeout(resolve, failure.delay))
  const { status = 200, text, nullData, code, msg = '服务异常', data = null } = failure
  if (failure.blank) return 'blank'
  if (text !== undefined) return { status, body: text }
  if (nullData) return { status, body: { code: path.startsWith('saaswebapi/') ? 0 : '00000', msg: '', data } }
  if (code !== undefined || status !== 200) return { status, body: { code: code ?? 'A0500', msg, data } }
}

/** Replaces all values of a record by null, except ids, codes and totals. Lists keep their length. */
export function removeAllButIds(data: unknown): unknown {
  if (Array.isArray(data)) return data.map(removeAllButIds)
  if (!data || typeof data !== 'object') return data
  return Object.fromEntries(
    Object.entries(data).map(([name, value]) => {
      if (Array.isArray(value) && /list|rows|records/i.test(name)) return [name, value.map(removeAllButIds)]
      return [name, /id$|^(value|code|total)$/i.test(name) ? value : null]
    }),
  )
}
