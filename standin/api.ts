import type { IncomingHttpHeaders } from 'node:http'
import type { World } from './world'

/** One request as an area's endpoint sees it. */
export interface ApiCall<Params = Record<string, any>> {
  world: World
  /** Query, form or JSON fields and the path's own, in one record. A JSON array arrives with the path's on it. */
  params: Params
  headers: IncomingHttpHeaders
  /** Id of the signed-in user; 0 before the sign-in. */
  userId: number
  files: { name: string; type: string; content: Buffer }[]
}

interface Route {
  answer(call: ApiCall): unknown
  /** Answers without a signed-in user too. */
  open?: boolean
}

/** By method and path. An area that is loaded again after an edit replaces its own. */
const routes = new Map<string, Route>()

const add =
  (method: string) =>
  (path: string, answer: Route['answer'], options: { open?: boolean } = {}): void => {
    routes.set(`${method} ${path}`, { answer, ...options })
  }

/**
 * Adds endpoints: `on.post('erp-manage-vehicle/vehicle/app/getPage', ({ world, params }) => …)`. What the
 * function gives back becomes the `data` of a successful answer. Paths are as in the service catalogue;
 * "{id}" takes a segment.
 */
export const on = { get: add('GET'), post: add('POST'), put: add('PUT'), delete: add('DELETE') }

/** The endpoint of a request with the fields of its path. One that names the whole path goes first. */
export function findRoute(
  method: string,
  path: string,
): (Route & { fields: Record<string, string> }) | undefined {
  const exact = routes.get(`${method} ${path}`)
  if (exact) return { ...exact, fields: {} }
  const parts = `${method} ${path}`.split('/')
  for (const [key, route] of routes) {
    const pattern = key.split('/')
    const takes = (part: string, at: number) => part.startsWith('{') || part === parts[at]
    if (pattern.length !== parts.length || !pattern.every(takes)) continue
    const fields = pattern.flatMap((part, at) =>
      part.startsWith('{') ? [[part.slice(1, -1), decodeURIComponent(parts[at]!)]] : [],
    )
    return { ...route, fields: Object.fromEntries(fields) }
  }
}

/** Other fields of the answer beside `data`, such as `total`: `return envelope({ data, total })`. */
export class Envelope {
  constructor(readonly fields: Record<string, unknown>) {}
}
export const envelope = (fields: Record<string, unknown>) => new Envelope(fields)

/** One page of rows with the number of all. */
export function getPage<T>(rows: T[], params: Record<string, any>): Envelope {
  const size = Number(params.pageSize) || 10
  const from = (Math.max(1, Number(params.pageNum) || 1) - 1) * size
  return envelope({ data: rows.slice(from, from + size), total: rows.length })
}

/** Ends the endpoint with a failure code: `throw new ApiError('A0400', '车辆不存在')`. */
export class ApiError extends Error {
  constructor(
    readonly code: string | number,
    readonly msg: string,
    readonly data?: unknown,
  ) {
    super(msg)
  }
}
