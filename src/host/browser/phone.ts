import { openScanner } from '../scanner'
import type { Host, ShareOptions } from '..'
import { showDialog, confirmOrThrow } from './dialog'

const secureKeys = 'secure:'
const ok = '知道了'

/** Everything in the tab's storage, which a browser may refuse. */
function kept(): [string, string][] {
  try {
    return Object.entries(sessionStorage)
  } catch {
    return []
  }
}

/** The phone, its other apps and the plugin. */
export const phoneCommands = {
  async start() {
    const entries = kept().filter(([key]) => key.startsWith(secureKeys))
    return {
      platform: /iPhone|iPad/.test(navigator.userAgent) ? 'ios' : 'android',
      hostVersion: '1.4.2',
      hostPackageName: 'browser',
      statusBarHeight: 0,
      deviceId: 'browser',
      deviceBrand: 'browser',
      deviceModel: 'browser',
      osName: 'browser',
      osVersion: '1',
      secure: Object.fromEntries(entries.map(([key, value]) => [key.slice(secureKeys.length), value])),
    }
  },
  /** Lives for the tab only: a browser has no protected store. */
  async secureWrite({ key, value }) {
    if (value === null) sessionStorage.removeItem(secureKeys + key)
    else sessionStorage.setItem(secureKeys + key, value)
  },
  async showLabel({ text, width, height, right, bottom }) {
    const label = document.createElement('div')
    label.className = 'host-label'
    label.textContent = text
    const place = (x: number, y: number) =>
      Object.assign(label.style, { left: `${x - width / 2}px`, top: `${y - height / 2}px` })
    Object.assign(label.style, { width: `${width}px`, height: `${height}px` })
    place(innerWidth - right - width / 2, innerHeight - bottom - height / 2)
    label.onpointerdown = ({ pointerId }) => label.setPointerCapture(pointerId)
    label.onpointermove = ({ buttons, x, y }) => buttons && place(x, y)
    document.body.append(label)
  },
  /** What this page has loaded; the browser tells of no more. */
  async cacheSize() {
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return loaded.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0)
  },
  async clearCache() {
    performance.clearResourceTimings()
  },

  async copyText({ text }) {
    await navigator.clipboard.writeText(text)
  },
  async copiedText() {
    return { text: await navigator.clipboard.readText() }
  },
  async dial({ phone }) {
    open(`tel:${phone}`)
  },
  async vibrate() {
    navigator.vibrate?.(15)
  },
  async networkType() {
    return navigator.onLine ? 'wifi' : 'none'
  },
  async chooseLocation() {
    const choice = await showDialog('选择位置', [], ...places.map(({ name }) => name), '取消')
    if (!places[choice]) throw new Error('cancelled')
    return places[choice]
  },
  async contacts() {
    return contacts
  },
  /** Reads the code that cars carry beside the number itself. */
  async scanVin() {
    const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true })
    let vin = ''
    const scanner = openScanner(
      video,
      ({ message }) => {
        // Imported cars have an "I" before it. A longer number is another one.
        vin = /(?:^|[^0-9A-Z])I?([0-9A-HJ-NPR-Z]{17})(?![0-9A-Z])/.exec(message)?.[1] ?? ''
        if (vin) video.closest('dialog')?.close()
      },
      () => video.replaceWith('无法使用相机'),
      ['code_39', 'code_128', 'data_matrix', 'qr_code'],
    )
    await showDialog('扫描VIN码', [video], '取消')
    scanner.stop()
    return { vin }
  },

  async openDocument({ url }) {
    open(url, '_blank', 'noopener')
  },
  async toMiddleService({ url }) {
    open(url, '_blank', 'noopener')
  },
  async launchApp({ packageName, scheme }) {
    await showDialog('打开应用', [packageName ?? scheme ?? ''], ok)
  },
  async openStorePage({ url }) {
    await showDialog('打开应用商店', [url], ok)
  },
  async openMiniProgram({ id, path }) {
    await showDialog('打开小程序', [id, path], ok)
  },
  async launchWXMiniProgram({ userName, path }) {
    await showDialog('打开小程序', [userName, path], ok)
  },
  async share(options) {
    await confirmOrThrow(options.to === 'moments' ? '分享到朋友圈' : '分享给微信好友', shown(options), '分享')
  },
  async pay(payment) {
    const [title, order] =
      payment.provider === 'wxpay'
        ? ['微信支付', payment.orderInfo.prepayid]
        : ['支付宝支付', payment.orderInfo]
    await confirmOrThrow(title, [order], '支付')
    const body = JSON.stringify(payment)
    const headers = { 'content-type': 'application/json' }
    const { ok } = await fetch('/standin/standin/paid', { method: 'POST', headers, body })
    if (!ok) throw new Error('payment failed')
  },

  async toOneKeyLogin() {
    const number = '13805710001'
    const choice = await showDialog('本机号码一键登录', [], number, '注册', '取消')
    return [{ action: 1, token: number }, { action: 3 }][choice] ?? { action: 2 }
  },
  async toNetworkDetection() {
    await showDialog('网络诊断', [navigator.onLine ? '网络正常' : '网络未连接'], ok)
  },
  async checkPermissions() {
    return { allowed: 1 }
  },
  async startRequestPermissions() {
    return { result: 1 }
  },
  async toDetectionOnLine() {
    await showDialog('远程检测', ['已提交'], ok)
    return { result: 1 }
  },
  async toAuctionDetection20({ vin }) {
    await showDialog('车辆检测', [String(vin)], ok)
  },
} satisfies Partial<Host>

function shown(options: ShareOptions): (string | Node)[] {
  const picture = (src: string) => (src ? Object.assign(new Image(), { src }) : '')
  if (options.kind === 'image') return [picture(options.path)]
  const more = options.kind === 'web' ? [options.summary, options.href] : [options.miniProgram.path]
  return [picture(options.imageUrl), options.title, ...more]
}

const places = [
  {
    name: '西湖文化广场',
    address: '浙江省杭州市拱墅区中山北路581号',
    latitude: 30.2793,
    longitude: 120.1617,
  },
  { name: '杭州东站', address: '浙江省杭州市上城区全福桥路2号', latitude: 30.2907, longitude: 120.2131 },
  { name: '滨江区政府', address: '浙江省杭州市滨江区泰安路200号', latitude: 30.2084, longitude: 120.2119 },
]

const contacts = [
  { name: '陈建国', phones: ['139 0571 2201'] },
  { name: '李晓梅', phones: ['13605712202', '0571-88002202'] },
  { name: '欧阳娜', phones: ['+86 138 0571 2203'] },
  { name: '王磊', phones: ['13705712204'] },
  { name: 'Amy', phones: ['13505712205'] },
  { name: '4S店前台', phones: ['0571-88002206'] },
]
