import { host, onHostEvent } from '.'
import type { WebViewEvent, WebViewOptions } from './types'

let count = 0
const doubleTap = 500

/** A web page in a view of its own above the screen; the screen hides it while something covers it. */
export interface WebView {
  show(): void
  hide(): void
  load(url: string): void
  /** Loads the page again, past the caches. */
  reload(): void
  back(): void
  run(script: string): void
  /** From now on the page loads nothing by itself; each navigation is reported as "navigate". */
  intercept(): void
  close(): void
}

/** Only http and https addresses load; any other ends as "failed", like a page that can't be reached. */
export function openWebView(options: WebViewOptions, onEvent: (event: WebViewEvent) => void): WebView {
  const id = ++count
  /** The link that was followed last: a double tap follows it once. */
  let link = ''
  const stop = onHostEvent('web_view', event => {
    if (event.id !== id) return
    if (event.kind === 'navigate') {
      if (event.url === link) return
      link = event.url
      setTimeout(() => (link = ''), doubleTap)
    }
    onEvent(event)
  })
  const act = (action: Parameters<typeof host.webViewDo>[0]['action'], value?: string) =>
    void host.webViewDo({ id, action, value }).catch(error => console.error(error))

  if (isHttpUrl(options.url))
    void host.webViewOpen({ ...options, id }).catch(() => onEvent({ kind: 'failed' }))
  else queueMicrotask(() => onEvent({ kind: 'failed' }))

  return {
    show: () => act('show'),
    hide: () => act('hide'),
    load: url => (isHttpUrl(url) ? act('load', url) : onEvent({ kind: 'failed' })),
    reload: () => act('reload'),
    back: () => act('back'),
    run: script => act('run', script),
    intercept: () => act('intercept'),
    close() {
      stop()
      act('close')
    },
  }
}

export const isHttpUrl = (url: string) => /^https?:\/\//i.test(url)
