import { reportResponse, reportNoResponse } from './connection'

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  url: string
  headers: Record<string, string>
  body?: string | FormData
  /** Gives the transfer up. */
  signal?: AbortSignal
}

export interface HttpResponse {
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
export async function sendHttpRequest({ signal, ...request }: HttpRequest): Promise<HttpResponse> {
  signal?.throwIfAborted()
  const askedAt = performance.now()
  const transfer = new AbortController()
  const stop = () => transfer.abort()
  signal?.addEventListener('abort', stop)
  let late: ReturnType<typeof setTimeout>
  const moves = () => {
    clearTimeout(late)
    late = setTimeout(stop, standstill)
  }
  moves()
  try {
    // Only the older client tells how an upload moves. Were all requests made by it, home would show later.
    const carry = request.body instanceof FormData ? upload : ask
    const answer = await carry({ ...request, signal: transfer.signal }, moves)
    reportResponse(askedAt)
    return answer
  } catch (cause) {
    signal?.throwIfAborted()
    reportNoResponse(askedAt)
    throw new Error('no answer', { cause })
  } finally {
    clearTimeout(late!)
    signal?.removeEventListener('abort', stop)
  }
}

async function ask({ url, ...request }: HttpRequest, moves: () => void): Promise<HttpResponse> {
  const answer = await fetch(url, request)
  const text = await trackDownload(answer, moves).text()
  return { status: answer.status, header: name => answer.headers.get(name), text }
}

/** The content of an answer; `moves` hears of each part that arrives. */
export function trackDownload({ body, headers }: Response, moves: () => void): Response {
  const listening = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(part, out) {
      moves()
      out.enqueue(part)
    },
  })
  return new Response(body?.pipeThrough(listening), { headers })
}

function upload(
  { method, url, headers, body, signal }: HttpRequest,
  moves: () => void,
): Promise<HttpResponse> {
  const transfer = new XMLHttpRequest()
  transfer.open(method, url)
  for (const [name, value] of Object.entries(headers)) transfer.setRequestHeader(name, value)
  transfer.onprogress = transfer.upload.onprogress = moves
  signal!.addEventListener('abort', () => transfer.abort())
  return new Promise((resolve, reject) => {
    transfer.onloadend = () => {
      const { status, responseText: text } = transfer
      if (status) resolve({ status, header: name => transfer.getResponseHeader(name), text })
      else reject(new Error('broken off'))
    }
    transfer.send(body)
  })
}

/** The content of a picked file, to be sent as a part of a form. */
export async function readFile(path: string): Promise<Blob> {
  return (await fetch(path)).blob()
}
