import { reportResponse, reportNoResponse } from './connection'
// Imported for its event listeners, which load failed images again after a connection loss.
import './failedImages'

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  url: string
  headers: Record<string, string>
  body?: string | FormData
  /** Aborts the request. */
  signal?: AbortSignal
}

export interface HttpResponse {
  status: number
  header(name: string): string | null
  text: string
}

/**
 * Sends a request to the server. All requests use this function, so that only this function must change if a native
 * app has to send them itself.
 *
 * The web view can send the requests because the server allows the origin of the app and exposes the header
 * "Perm-Version".
 */
export async function sendHttpRequest({ signal, ...request }: HttpRequest): Promise<HttpResponse> {
  signal?.throwIfAborted()
  const sentAt = performance.now()
  const idleTimeout = startIdleTimeout(signal)
  try {
    // Only XMLHttpRequest reports the progress of an upload. For all other requests fetch is used, because the home
    // screen is shown earlier with it.
    const send = request.body instanceof FormData ? sendWithXhr : sendWithFetch
    const response = await send({ ...request, signal: idleTimeout.signal }, idleTimeout.restart)
    reportResponse(sentAt)
    return response
  } catch (cause) {
    // If the caller has aborted the request, this isn't a connection loss.
    signal?.throwIfAborted()
    reportNoResponse(sentAt)
    throw new Error('no answer', { cause })
  } finally {
    idleTimeout.end()
  }
}

const maxIdleMs = 60_000

/**
 * Aborts a request if no data is sent or received for a minute. There is no limit for the whole request, because a
 * large photo takes longer on a slow connection. The returned signal is also aborted when the caller aborts the
 * request by `callerSignal`.
 */
function startIdleTimeout(callerSignal?: AbortSignal) {
  const abortController = new AbortController()
  const abort = () => abortController.abort()
  callerSignal?.addEventListener('abort', abort)
  let timer = setTimeout(abort, maxIdleMs)
  return {
    signal: abortController.signal,
    /** Starts the minute again. Called whenever data was sent or received. */
    restart() {
      clearTimeout(timer)
      timer = setTimeout(abort, maxIdleMs)
    },
    /** Called when the request has ended. */
    end() {
      clearTimeout(timer)
      callerSignal?.removeEventListener('abort', abort)
    },
  }
}

/** Sends a request with fetch. `onProgress` is called for each part of the response. */
async function sendWithFetch(
  { url, ...request }: HttpRequest,
  onProgress: () => void,
): Promise<HttpResponse> {
  const response = await fetch(url, request)
  const text = await trackDownload(response, onProgress).text()
  return { status: response.status, header: name => response.headers.get(name), text }
}

/** Returns a response with the same content, and calls `onProgress` for each part of it that arrives. */
export function trackDownload({ body, headers }: Response, onProgress: () => void): Response {
  const progressStream = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    /** Reports each part of the response and passes it on unchanged. */
    transform(chunk, controller) {
      onProgress()
      controller.enqueue(chunk)
    },
  })
  return new Response(body?.pipeThrough(progressStream), { headers })
}

/** Sends a request with XMLHttpRequest. `onProgress` is called whenever data was sent or received. */
function sendWithXhr(
  { method, url, headers, body, signal }: HttpRequest,
  onProgress: () => void,
): Promise<HttpResponse> {
  const xhr = new XMLHttpRequest()
  xhr.open(method, url)
  for (const [name, value] of Object.entries(headers)) xhr.setRequestHeader(name, value)
  xhr.upload.onprogress = onProgress
  xhr.onprogress = onProgress
  signal!.addEventListener('abort', () => xhr.abort())
  return new Promise((resolve, reject) => {
    xhr.onloadend = () => {
      const { status, responseText: text } = xhr
      // The status is 0 if there was no response.
      if (status) resolve({ status, header: name => xhr.getResponseHeader(name), text })
      else reject(new Error('broken off'))
    }
    xhr.send(body)
  })
}

/** Reads a file that the user has picked, so that it can be uploaded in a form. */
export async function readFile(path: string): Promise<Blob> {
  return (await fetch(path)).blob()
}
