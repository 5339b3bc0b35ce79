import {
  requestDelete,
  requestGet,
  requestPost,
  requestPut,
  type RequestOptions,
  type ResponseEnvelope,
} from './request'

/** Options of an endpoint. Without any, it sends its parameters as a query (GET) or as JSON. */
export interface EndpointOptions extends RequestOptions {
  /** The parameters only replace placeholders in the path, such as `{id}`. The request has no other fields. */
  pathOnly?: boolean
  /**
   * The parameters only replace placeholders in the path. The only other field is the region of the current scope.
   */
  scopeOnly?: boolean
}

export const pathOnly: EndpointOptions = { pathOnly: true }
export const scopeOnly: EndpointOptions = { scopeOnly: true }
export const hideLoading: EndpointOptions = { hideLoading: true }
/** Sends the parameters of POST, PUT and DELETE requests as a form instead of JSON. */
export const asForm: EndpointOptions = { header: { 'content-type': 'application/x-www-form-urlencoded' } }

export type Endpoint<Params, Data> = (
  ...params: Params extends void ? [options?: RequestOptions] : [params: Params & RequestOptions]
) => Promise<ResponseEnvelope<Data>>

/**
 * Creates functions such as `get`, which declare an endpoint of the server. For example, `get('cars/{id}')` returns a
 * function that sends a GET request and puts its parameter `id` into the path. `path` can also be a function that
 * chooses the path.
 */
function createEndpointBuilder(sendRequest: typeof requestGet) {
  return function declareEndpoint<Params = void, Data = unknown>(
    path: string | ((params: Params) => string),
    ...endpointOptions: EndpointOptions[]
  ): Endpoint<Params, Data> {
    const options: EndpointOptions = Object.assign({}, ...endpointOptions)

    return async (...[params]) => {
      const pathTemplate = typeof path === 'string' ? path : path(params as Params)
      const filledPath = fillPath(pathTemplate, params)
      if (options.pathOnly || options.scopeOnly) {
        return sendRequest(filledPath, getFieldsBesidesPath(params ?? {}, options))
      }
      // Without parameters and options, pass undefined: the request layer then doesn't add a region either.
      const hasFields = params || endpointOptions.length
      return sendRequest(filledPath, hasFields ? { ...params, ...options } : undefined)
    }
  }
}

/**
 * Returns the fields of a request whose parameters are part of its path. These are only options such as
 * `hideLoading`. With `scopeOnly`, the request layer adds the region of the current scope to them.
 */
function getFieldsBesidesPath(
  { hideLoading, hideErrorToast }: RequestOptions,
  { pathOnly: _, scopeOnly, ...requestOptions }: EndpointOptions,
): object | undefined {
  const options = { hideLoading, hideErrorToast, ...requestOptions }
  if (scopeOnly) return options
  const hasOptions = options.hideLoading || options.hideErrorToast
  // `regionDisabled` prevents the request layer from adding the region.
  return hasOptions ? { ...options, regionDisabled: true } : undefined
}

export const get = createEndpointBuilder(requestGet)
export const post = createEndpointBuilder(requestPost)
export const put = createEndpointBuilder(requestPut)
export const del = createEndpointBuilder(requestDelete)

/**
 * Replaces each `{name}` in a path by the parameter of that name. Encodes the values, so that no value can change which
 * endpoint is called. Throws if a value is missing.
 */
export function fillPath(path: string, params: unknown): string {
  return path.replace(/\{(\w+)\}/g, (_, name: string) => {
    const value = String((params as Record<string, unknown> | undefined)?.[name] ?? '')
    if (!value || value === '.' || value === '..') throw new Error(`${path}: no ${name}`)
    return encodeURIComponent(value).replaceAll('%2C', ',')
  })
}
