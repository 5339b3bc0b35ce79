import type { Samples } from '.'

export default {
  'center/loginInfo/loginInfoDetail': { query: { info: { deviceUuid: 'device-0' } } },
  'webview/webview': { query: { url: 'http://127.0.0.1:1/' } },
  'webview/webviewUrlNoNavigation': { query: { url: 'http://127.0.0.1:1/' } },
} satisfies Samples
