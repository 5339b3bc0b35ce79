import type { World } from './world'

/** One request as an area's endpoint sees it. */
export interface Call<Params = Record<string, any>> {
  world: World
  /** Query, form or JSON fields and the path's own, in one record. A JSON array arrives as it is. */
  params: Params
  headers: Record<string, string | string[] | undefined>
  /** Id of the signed-in user; 0 before the sign-in. */
  userId: number
  files: { name: string; type: string; content: Buffer }[]
}

export type Answer = unknown | Promise<unknown>
type Endpoint = (call: Call) => Answer

export interface Route {
  method: string
  path: string
  answer: Endpoint
  /** Answers without a signed-in user too. */
  open?: boolean
}

export const routes: Route[] = []

const add =
  (method: string) =>
  (path: string, answer: Endpoint, options: { open?: boolean } = {}): void => {
    routes.push({ method, path, answer, ...options })
  }

/**
 * Adds endpoints: `on.post('erp-manage-vehicle/vehicle/app/getPage', ({ world, params }) => …)`. What the
 * function gives back becomes the `data` of a successful answer. Paths are as in the service catalogue;
 * "{id}" takes a segment.
 */
export const on = { get: add('GET'), post: add('POST'), put: add('PUT'), delete: add('DELETE') }

/** Other fields of the answer beside `data`, such as `total`: `return envelope({ data, total })`. */
export class Envelope {
  constructor(readonly fields: Record<string, unknown>) {}
}
export const envelope = (fields: Record<string, unknown>) => new Envelope(fields)

/** One page of rows with the number of all. */
export function paged<T>(rows: T[], params: Record<string, any>): Envelope {
  const size = Number(params.pageSize) || 10
  const from = (Math.max(1, Number(params.pageNum) || 1) - 1) * size
  return envelope({ data: rows.slice(from, from + size), total: rows.length })
}

/** Ends the endpoint with a failure code: `throw new Refusal('A0400', '车辆不存在')`. */
export class Refusal extends Error {
  constructor(
    readonly code: string | number,
    readonly msg: string,
    readonly data?: unknown,
  ) {
    super(msg)
  }
}
