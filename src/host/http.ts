import { lineCarried, lineFailed } from './line'

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  url: string
  headers: Record<string, string>
  body?: XMLHttpRequestBodyInit
  /** Gives the transfer up. */
  signal?: AbortSignal
}

export interface HttpAnswer {
  status: number
  header(name: string): string | null
  text: string
}

/** A transfer ends when it stands still for so long: a large photo on a weak line takes longer. */
const standstill = 60_000

/**
 * The one way to the network. The web view's own client serves: the back end allows the package's origin and
 * exposes the header "Perm-Version". A host that must carry the requests itself replaces this function.
 */
export async function http({ method, url, headers, body, signal }: HttpRequest): Promise<HttpAnswer> {
  signal?.throwIfAborted()
  const askedAt = performance.now()
  const transfer = new XMLHttpRequest()
  transfer.open(method, url)
  for (const [name, value] of Object.entries(headers)) transfer.setRequestHeader(name, value)
  const stop = () => transfer.abort()
  signal?.addEventListener('abort', stop)
  let late: ReturnType<typeof setTimeout>
  const moves = () => {
    clearTimeout(late)
    late = setTimeout(stop, standstill)
  }
  transfer.onprogress = transfer.upload.onprogress = moves
  await new Promise(resolve => {
    transfer.onloadend = resolve
    transfer.send(body)
    moves()
  })
  clearTimeout(late!)
  signal?.removeEventListener('abort', stop)

  const { status, responseText: text } = transfer
  if (status) {
    lineCarried(askedAt)
    return { status, header: name => transfer.getResponseHeader(name), text }
  }
  signal?.throwIfAborted()
  lineFailed(askedAt)
  throw new Error('no answer')
}

/** The content of a picked file, to be sent as a part of a form. */
export async function readFile(path: string): Promise<Blob> {
  return (await fetch(path)).blob()
}
