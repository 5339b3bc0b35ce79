import { defineRecords, type World } from './world'

/**
 * Failures on demand. A developer or a test switches them on for a world by
 *
 *     POST /standin/standin/failures {"erp-manage-vehicle/vehicle/app/getPage": {"code": "A0400", "msg": "…"}}
 *
 * where the key is the beginning of a path and the value one of: `code` with `msg` and `data`, `status`, `text`
 * (an answer that is no JSON), `nullData`, `blank` (the true answer, in which records have nothing but their ids), `delay` in ms before the true answer, `silent` (no answer at all).
 * `times` ends it after so many calls; an empty record ends all.
 */
export interface Failure {
  code?: string | number
  msg?: string
  data?: unknown
  status?: number
  text?: string
  nullData?: boolean
  blank?: boolean
  delay?: number
  silent?: boolean
  times?: number
}

export const failureRecords = defineRecords(() => new Map<string, Failure>())

/** The answer to give in place of the true one, if any. */
export async function findFailure(
  world: World,
  path: string,
): Promise<{ status: number; body: unknown } | 'blank' | undefined> {
  const set = world.get(failureRecords)
  const [key, failure] = [...set].find(([start]) => path.startsWith(start)) ?? []
  if (key === undefined || !failure) return
  if (failure.times !== undefined && --failure.times <= 0) set.delete(key)
  if (failure.silent) return new Promise<never>(() => {})
  if (failure.delay) await new Promise(resolve => setTimeout(resolve, failure.delay))
  const { status = 200, text, nullData, code, msg = '服务异常', data = null } = failure
  if (failure.blank) return 'blank'
  if (text !== undefined) return { status, body: text }
  if (nullData) return { status, body: { code: path.startsWith('saaswebapi/') ? 0 : '00000', msg: '', data } }
  if (code !== undefined || status !== 200) return { status, body: { code: code ?? 'A0500', msg, data } }
}

/** Records with nothing but their ids, alone or in a list. */
export function removeValues(data: unknown): unknown {
  if (Array.isArray(data)) return data.map(removeValues)
  if (!data || typeof data !== 'object') return data
  return Object.fromEntries(
    Object.entries(data).map(([name, value]) => {
      if (Array.isArray(value) && /list|rows|records/i.test(name)) return [name, value.map(removeValues)]
      return [name, /id$|^(value|code|total)$/i.test(name) ? value : null]
    }),
  )
}
