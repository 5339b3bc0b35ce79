import {
  requestDelete,
  requestGet,
  requestPost,
  requestPut,
  type RequestControl,
  type ResponseEnvelope,
} from './request'

/** How a call differs from the usual one, which sends its parameters as a query or as JSON. */
export interface EndpointFlag {
  /** Only the path goes out: no parameters, no region. */
  pathOnly?: boolean
  /** Beside the path only the region of the current scope goes out. */
  scopeOnly?: boolean
  silent?: boolean
  /** The form header; POST, PUT and DELETE then send a form. */
  form?: boolean
}

export const pathOnly: EndpointFlag = { pathOnly: true }
export const scopeOnly: EndpointFlag = { scopeOnly: true }
export const silent: EndpointFlag = { silent: true }
export const form: EndpointFlag = { form: true }

export type Endpoint<Params, Data> = (
  ...params: Params extends void ? [control?: RequestControl] : [params: Params & RequestControl]
) => Promise<ResponseEnvelope<Data>>

type Send = typeof requestGet

/**
 * One endpoint of the service as a function of its parameters. A `{field}` in the path takes the parameter of
 * that name, which is sent along with the others too.
 */
const endpoint =
  (send: Send) =>
  <Params = void, Data = unknown>(path: string, ...flags: EndpointFlag[]): Endpoint<Params, Data> => {
    const flag: EndpointFlag = Object.assign({}, ...flags)
    return async (...[given]) => {
      const address = fillPath(path, given)
      const control: RequestControl = {}
      if (flag.silent) control.hideLoading = true
      if (flag.form) control.header = { 'content-type': 'application/x-www-form-urlencoded' }
      if (flag.pathOnly)
        return send<Data>(address, flag.silent ? { ...control, regionDisabled: true } : undefined)
      if (Array.isArray(given)) return send<Data>(address, given)
      const params = flag.scopeOnly ? control : { ...(given as object), ...control }
      return send<Data>(address, given || flag.silent || flag.form ? params : undefined)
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
