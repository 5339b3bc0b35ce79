import { host } from './bridge'
import { onHostEvent } from './events'
import type { WebViewAction, WebViewEvent, WebViewOptions } from './types'

let lastId = 0
const doubleTapMs = 500

/**
 * A web page in a second web view above the screen. The screen must hide it while a dialog or another screen is shown,
 * because it would cover them.
 */
export interface WebView {
  show(): void
  hide(): void
  load(url: string): void
  /** Loads the current page again without using the cache. */
  reload(): void
  back(): void
  run(script: string): void
  /** Stops all further navigation of the page. Each attempt is reported as a "navigate" event instead. */
  intercept(): void
  close(): void
}

/**
 * Opens a web page in a second web view. Loads http and https addresses only. Any other address is reported as
 * "failed", like a page that can't be reached.
 */
export function openWebView(options: WebViewOptions, onEvent: (event: WebViewEvent) => void): WebView {
  const id = ++lastId
  /**
   * The link that the user has just tapped. A second tap within half a second is ignored: it belongs to a double tap.
   */
  let tappedUrl = ''
  const stopListening = onHostEvent('web_view', event => {
    if (event.id !== id) return
    if (event.kind === 'navigate') {
      if (event.url === tappedUrl) return
      tappedUrl = event.url
      setTimeout(() => {
        tappedUrl = ''
      }, doubleTapMs)
    }
    onEvent(event)
  })
  const reportFailure = () => onEvent({ kind: 'failed' })
  const sendAction = (action: WebViewAction, value?: string) =>
    void host.webViewDo({ id, action, value }).catch(error => console.error(error))

  if (isHttpUrl(options.url)) void host.webViewOpen({ ...options, id }).catch(reportFailure)
  else queueMicrotask(reportFailure)

  return {
    show: () => sendAction('show'),
    hide: () => sendAction('hide'),
    /** Opens another page. Any address except http and https is reported as "failed". */
    load(url) {
      if (isHttpUrl(url)) sendAction('load', url)
      else reportFailure()
    },
    reload: () => sendAction('reload'),
    back: () => sendAction('back'),
    run: script => sendAction('run', script),
    intercept: () => sendAction('intercept'),
    /** Closes the web page. Its later events are ignored. */
    close() {
      stopListening()
      sendAction('close')
    },
  }
}

export const isHttpUrl = (url: string) => /^https?:\/\//i.test(url)
