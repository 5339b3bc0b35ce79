import { lineCarried, lineFailed } from './line'

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  url: string
  headers: Record<string, string>
  body?: BodyInit
  /** Gives the transfer up. */
  signal?: AbortSignal
}

export interface HttpAnswer {
  status: number
  header(name: string): string | null
  text: string
}

const timeLimit = 60_000

/**
 * The one way to the network. The web view's own client serves: the back end allows the package's origin and
 * exposes the header "Perm-Version". A host that must carry the requests itself replaces this function.
 */
export async function http({ url, signal, ...request }: HttpRequest): Promise<HttpAnswer> {
  const transfer = new AbortController()
  const stop = () => transfer.abort()
  const late = setTimeout(stop, timeLimit)
  signal?.addEventListener('abort', stop)
  const askedAt = performance.now()
  try {
    const answer = await fetch(url, { ...request, signal: transfer.signal })
    const text = await answer.text()
    lineCarried(askedAt)
    return { status: answer.status, header: name => answer.headers.get(name), text }
  } catch (failure) {
    if (!signal?.aborted) lineFailed(askedAt)
    throw failure
  } finally {
    clearTimeout(late)
    signal?.removeEventListener('abort', stop)
  }
}

/** The content of a picked file, to be sent as a part of a form. */
export async function readFile(path: string): Promise<Blob> {
  return (await fetch(path)).blob()
}
