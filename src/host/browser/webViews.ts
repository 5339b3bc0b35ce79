import type { Host, WebViewAction, WebViewEvent, WebViewOptions } from '..'

type Actions = Record<WebViewAction, (value: string) => void>

/** Web pages inside the app, as frames over it. One of another origin can be neither read nor held. */
export function createWebViewCommands(receive: (event: string, payload: unknown) => void) {
  const views = new Map<number, Actions>()
  return {
    async webViewOpen({ id, ...options }) {
      views.set(
        id,
        openFrame(options, event => receive('web_view', { id, ...event })),
      )
    },
    async webViewDo({ id, action, value = '' }) {
      views.get(id)?.[action](value)
      if (action === 'close') views.delete(id)
    },
  } satisfies Partial<Host>
}

const titleDelay = 600
const titleOf = (frame: HTMLIFrameElement) => frame.contentDocument?.title ?? ''

function openFrame({ url, top, bottom }: WebViewOptions, tell: (event: WebViewEvent) => void): Actions {
  let intercepts = false
  /** The addresses that back leads through. */
  const places: string[] = []
  const box = document.createElement('div')
  box.className = 'host-web-view'
  box.style.inset = `${top}px 0 ${bottom}px`
  document.getElementById('app')!.append(box)
  addEventListener('message', onMessage)
  const state = (title = '') => ({ title, url: places.at(-1)!, canGoBack: places.length > 1 })
  const page = () => box.querySelector('iframe')!.contentWindow as Window & typeof globalThis
  go(url)

  function go(address: string) {
    places.push(address)
    load()
  }

  /** Always in a new frame: one that moves on would add steps to the app's own history. */
  function load() {
    const frame = document.createElement('iframe')
    frame.src = places.at(-1)!
    frame.title = '网页'
    frame.onload = () => {
      frame.contentDocument?.defaultView?.navigation?.addEventListener('navigate', onNavigate)
      tell({ kind: 'loaded', ...state(frame.contentDocument?.title) })
      setTimeout(() => frame.isConnected && tell({ kind: 'titled', title: titleOf(frame) }), titleDelay)
    }
    box.replaceChildren(frame)
    tell({ kind: 'loading', ...state() })
  }

  function onNavigate(event: NavigateEvent) {
    const { navigationType, destination } = event
    if (destination.sameDocument || !['push', 'replace'].includes(navigationType)) return
    event.preventDefault()
    if (intercepts) return tell({ kind: 'navigate', url: destination.url })
    if (navigationType === 'replace') places.pop()
    go(destination.url)
  }

  function onMessage({ source, data }: MessageEvent) {
    if (source === page() && data?.action) tell({ kind: 'message', action: data.action, data: data.data })
  }

  return {
    show: () => (box.style.visibility = 'visible'),
    hide: () => (box.style.visibility = 'hidden'),
    load: go,
    reload: load,
    back() {
      if (places.length > 1) places.pop()
      load()
    },
    run: script => page().eval(script),
    intercept: () => (intercepts = true),
    close() {
      removeEventListener('message', onMessage)
      box.remove()
    },
  }
}
