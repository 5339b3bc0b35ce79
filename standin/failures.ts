import type { IncomingMessage } from 'node:http'
import { kind, type World } from './world'

/**
 * Failures on demand. A developer or a test switches them on for a world by
 *
 *     POST /standin/standin/failures {"erp-manage-vehicle/vehicle/app/getPage": {"code": "A0400", "msg": "…"}}
 *
 * where the key is the beginning of a path and the value one of: `code` with `msg`, `status`, `text` (an answer
 * that is no JSON), `nullData`, `delay` in ms before the true answer, `silent` (no answer at all). `times` ends
 * it after so many calls; an empty record ends all.
 */
export interface Failure {
  code?: string | number
  msg?: string
  status?: number
  text?: string
  nullData?: boolean
  delay?: number
  silent?: boolean
  times?: number
}

export const failuresOf = kind(() => new Map<string, Failure>())

export async function failures(world: World, _request: IncomingMessage, path: string) {
  const set = world.of(failuresOf)
  const key = [...set.keys()].find(start => path.startsWith(start))
  const failure = key === undefined ? undefined : set.get(key)
  if (key === undefined || !failure) return undefined
  if (failure.times !== undefined && --failure.times <= 0) set.delete(key)
  if (failure.silent) return new Promise<never>(() => {})
  if (failure.delay) await new Promise(resolve => setTimeout(resolve, failure.delay))
  if (failure.status) return { status: failure.status, body: { code: 'A0500', msg: '服务异常' } }
  if (failure.text !== undefined) return { status: 200, body: failure.text }
  if (failure.nullData) return { status: 200, body: { code: '00000', msg: '', data: null } }
  if (failure.code !== undefined)
    return { status: 200, body: { code: failure.code, msg: failure.msg, data: null } }
}
