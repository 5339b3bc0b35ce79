import {
  requestDelete,
  requestGet,
  requestPost,
  requestPut,
  type RequestOptions,
  type ResponseEnvelope,
} from './request'

/** How a call differs from the usual one, which sends its parameters as a query or as JSON. */
export interface EndpointOptions extends RequestOptions {
  /** Only the path goes out: no parameters, no region. */
  pathOnly?: boolean
  /** Beside the path only the region of the current scope goes out. */
  scopeOnly?: boolean
}

export const pathOnly: EndpointOptions = { pathOnly: true }
export const scopeOnly: EndpointOptions = { scopeOnly: true }
export const hideLoading: EndpointOptions = { hideLoading: true }
/** The form header; POST, PUT and DELETE then send a form. */
export const asForm: EndpointOptions = { header: { 'content-type': 'application/x-www-form-urlencoded' } }

export type Endpoint<Params, Data> = (
  ...params: Params extends void ? [control?: RequestOptions] : [params: Params & RequestOptions]
) => Promise<ResponseEnvelope<Data>>

/**
 * One endpoint of the service as a function of its parameters. A `{field}` in the path takes the parameter of
 * that name, which is sent along with the others too. Some parameters choose the path itself.
 */
const endpoint =
  (send: typeof requestGet) =>
  <Params = void, Data = unknown>(
    path: string | ((params: Params) => string),
    ...flags: EndpointOptions[]
  ): Endpoint<Params, Data> => {
    const { pathOnly, scopeOnly, ...control }: EndpointOptions = Object.assign({}, ...flags)
    return async (...[params]) => {
      const address = fillPath(typeof path === 'string' ? path : path(params as Params), params)
      if (!pathOnly && !scopeOnly)
        return send(address, params || flags.length ? { ...params, ...control } : undefined)
      const { hideLoading, hideErrorToast }: RequestOptions = params ?? {}
      const quiet = { hideLoading, hideErrorToast, ...control }
      // The region joins whatever fields a call has: one without any goes out without it.
      if (scopeOnly) return send(address, quiet)
      return send(
        address,
        quiet.hideLoading || quiet.hideErrorToast ? { ...quiet, regionDisabled: true } : undefined,
      )
    }
  }

export const get = endpoint(requestGet)
export const post = endpoint(requestPost)
export const put = endpoint(requestPut)
export const del = endpoint(requestDelete)

/** Puts parameters into a path, each as one segment: no value can lead to another endpoint. */
export function fillPath(path: string, params: unknown): string {
  return path.replace(/\{(\w+)\}/g, (_, field: string) => {
    const value = String((params as Record<string, unknown> | undefined)?.[field] ?? '')
    if (!value || value === '.' || value === '..') throw new Error(`${path}: no ${field}`)
    return encodeURIComponent(value).replaceAll('%2C', ',')
  })
}
