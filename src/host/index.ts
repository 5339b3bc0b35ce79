export type * from './types'
export { host, hostInfo, notifyHost, startHost, type Host } from './bridge'
export { onHostEvent } from './events'
export { openWebView, type WebView } from './webView'
