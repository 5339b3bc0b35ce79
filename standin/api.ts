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
  handle(call: ApiCall): unknown
  /** Whether users who aren't signed in can send the request, too. */
  open?: boolean
}

/** All endpoints, by method and path. When a file in `areas/` is loaded again, its endpoints are replaced. */
const routes = new Map<string, Route>()

/**
 * Creates the function that registers endpoints for one HTTP method, for example `on.get`. Endpoints with `open` also
 * accept requests of users who aren't signed in.
 */
const createRegistration =
  (method: string) =>
  (path: string, handle: Route['handle'], options: { open?: boolean } = {}): void => {
    routes.set(`${method} ${path}`, { handle, ...options })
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
 * Finds the endpoint for a request. `fields` contains the values for placeholders such as "{id}" in its path. An
 * endpoint without placeholders has priority.
 */
export function findRoute(
  method: string,
  path: string,
): (Route & { fields: Record<string, string> }) | undefined {
  const exactRoute = routes.get(`${method} ${path}`)
  if (exactRoute) return { ...exactRoute, fields: {} }
  for (const [pattern, route] of routes) {
    const fields = matchPath(pattern, `${method} ${path}`)
    if (fields) return { ...route, fields }
  }
}

/**
 * Returns the fields that a path contains: `matchPath('GET car/{id}', 'GET car/7')` returns `{ id: '7' }`. Returns
 * undefined if the path doesn't match the pattern.
 */
function matchPath(pattern: string, path: string): Record<string, string> | undefined {
  const patternParts = pattern.split('/')
  const parts = path.split('/')
  const isPlaceholder = (patternPart: string) => patternPart.startsWith('{')
  const isMatch = (patternPart: string, index: number) =>
    isPlaceholder(patternPart) || patternPart === parts[index]
  const matchesPattern = patternParts.length === parts.length && patternParts.every(isMatch)
  if (!matchesPattern) return undefined

  const fields: Record<string, string> = {}
  for (const [index, patternPart] of patternParts.entries()) {
    // The name of the field is the placeholder without its braces: "{id}" becomes "id".
    if (isPlaceholder(patternPart)) fields[patternPart.slice(1, -1)] = decodeURIComponent(parts[index]!)
  }
  return fields
}

/** A response that has more fields than `data`, for example `total`. Endpoints return `envelope({ data, total })`. */
export class Envelope {
  constructor(readonly fields: Record<string, unknown>) {}
}
export const envelope = (fields: Record<string, unknown>) => new Envelope(fields)

/** Returns the requested page of a list, by default the first ten rows. Also returns the number of all rows. */
export function getPage<T>(rows: T[], params: Record<string, any>): Envelope {
  const pageSize = Number(params.pageSize) || 10
  const pageNumber = Math.max(1, Number(params.pageNum) || 1)
  const startIndex = (pageNumber - 1) * pageSize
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
