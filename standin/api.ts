import type { IncomingHttpHeaders } from 'node:http'
import type { World } from './world'

/** A request as the endpoints in `areas/` receive it. */
export interface ApiCall<Params = Record<string, any>> {
  world: World
  /**
   * The fields of the query, the body and the path in one object. If the body is a JSON array, `params` is this array,
   * and the fields of the path are properties of the array.
   */
  params: Params
  headers: IncomingHttpHeaders
  /** Id of the signed-in user, or 0 if the user isn't signed in. */
  userId: number
  files: { name: string; type: string; content: Buffer }[]
}

interface Route {
  /** Handles a request. Returns the `data` of the response, or an `Envelope` if the response has more fields. */
  answer(call: ApiCall): unknown
  /** Whether users who aren't signed in can send the request, too. */
  open?: boolean
}

/**
 * All endpoints, by method and path. After a developer has changed a file in `areas/`, it is loaded again and its
 * endpoints replace the previous ones.
 */
const routes = new Map<string, Route>()

const createRegistration =
  (method: string) =>
  (path: string, answer: Route['answer'], options: { open?: boolean } = {}): void => {
    routes.set(`${method} ${path}`, { answer, ...options })
  }

/**
 * Registers an endpoint: `on.post('erp-manage-vehicle/vehicle/app/getPage', ({ world, params }) => …)`. The returned
 * value becomes the `data` of a successful response. In a path, "{id}" matches one segment, which becomes `params.id`.
 */
export const on = {
  get: createRegistration('GET'),
  post: createRegistration('POST'),
  put: createRegistration('PUT'),
  delete: createRegistration('DELETE'),
}

/**
 * Finds the endpoint of a request, and the fields that the path of the request contains. If several endpoints match,
 * one without placeholders such as "{id}" has priority.
 */
export function findRoute(
  method: string,
  path: string,
): (Route & { fields: Record<string, string> }) | undefined {
  const exactRoute = routes.get(`${method} ${path}`)
  if (exactRoute) return { ...exactRoute, fields: {} }
  const parts = `${method} ${path}`.split('/')
  for (const [key, route] of routes) {
    const patternParts = key.split('/')
    const matches = (patternPart: string, index: number) =>
      patternPart.startsWith('{') || patternPart === parts[index]
    if (patternParts.length !== parts.length || !patternParts.every(matches)) continue
    const fields = patternParts.flatMap((patternPart, index) =>
      patternPart.startsWith('{') ? [[patternPart.slice(1, -1), decodeURIComponent(parts[index]!)]] : [],
    )
    return { ...route, fields: Object.fromEntries(fields) }
  }
}

/** A response that has more fields than `data`, for example `total`. Endpoints return `envelope({ data, total })`. */
export class Envelope {
  constructor(readonly fields: Record<string, unknown>) {}
}
export const envelope = (fields: Record<string, unknown>) => new Envelope(fields)

/** Returns the page with the requested number, and the number of all rows. */
export function getPage<T>(rows: T[], params: Record<string, any>): Envelope {
  const pageSize = Number(params.pageSize) || 10
  const startIndex = (Math.max(1, Number(params.pageNum) || 1) - 1) * pageSize
  return envelope({ data: rows.slice(startIndex, startIndex + pageSize), total: rows.length })
}

/** An endpoint throws this error to send an error response: `throw new ApiError('A0400', '车辆不存在')`. */
export class ApiError extends Error {
  constructor(
    readonly code: string | number,
    readonly msg: string,
    readonly data?: unknown,
  ) {
    super(msg)
  }
}
