import type { BarcodeFormat } from 'barcode-detector/ponyfill'
import type { Host } from '../bridge'
import { openScanner, type ScannedCode } from '../scanner'
import type { ShareOptions } from '../types'
import { showDialog, confirmOrThrow } from './dialog'

/** Entries of the protected store have this prefix in the session storage. */
const securePrefix = 'secure:'
const closeText = '知道了'

/** The values of `action` in the result of `toOneKeyLogin`. */
const SignInAction = { confirmed: 1, left: 2, register: 3 } as const

/** Returns all entries of the session storage, or none if the browser blocks access to it. */
function readSessionStorage(): [string, string][] {
  try {
    return Object.entries(sessionStorage)
  } catch {
    return []
  }
}

/**
 * The commands for functions of the phone, for other apps, and for screens of the native app. Where a browser can't
 * carry out a command, it shows a dialog instead.
 */
export const phoneCommands = {
  /** Describes the browser as if it were a phone. `secure` contains what `secureWrite` has stored. */
  async start() {
    const entries = readSessionStorage().filter(([key]) => key.startsWith(securePrefix))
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
      secure: Object.fromEntries(entries.map(([key, value]) => [key.slice(securePrefix.length), value])),
    }
  },
  /** Saves the entry until the tab is closed. A browser has no protected store for longer. */
  async secureWrite({ key, value }) {
    if (value === null) sessionStorage.removeItem(securePrefix + key)
    else sessionStorage.setItem(securePrefix + key, value)
  },
  /** Shows a small label above the app. The user can drag it. */
  async showLabel({ text, width, height, right, bottom }) {
    const label = document.createElement('div')
    label.className = 'host-label'
    label.textContent = text
    label.style.width = `${width}px`
    label.style.height = `${height}px`
    /** Moves the label to this position, in pixels from the left and the top of the window. */
    const moveTo = (left: number, top: number) => {
      label.style.left = `${left}px`
      label.style.top = `${top}px`
    }
    moveTo(innerWidth - right - width, innerHeight - bottom - height)
    // The center of the label follows the finger.
    label.onpointerdown = ({ pointerId }) => label.setPointerCapture(pointerId)
    label.onpointermove = ({ buttons, x, y }) => {
      if (buttons) moveTo(x - width / 2, y - height / 2)
    }
    document.body.append(label)
  },
  /** Counts only what this page has loaded, because a browser doesn't reveal the size of its cache. */
  async cacheSize() {
    const resources = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return resources.reduce((total, { encodedBodySize }) => total + encodedBodySize, 0)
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
  /** Lets the user choose one of the sample places, because there is no map. */
  async chooseLocation() {
    const index = await showDialog('选择位置', [], ...samplePlaces.map(({ name }) => name), '取消')
    if (!samplePlaces[index]) throw new Error('cancelled')
    return samplePlaces[index]
  },
  async contacts() {
    return sampleContacts
  },
  /** Reads the vehicle identification number (VIN) from the bar code that cars have beside the printed number. */
  async scanVin() {
    const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true })
    let vin = ''
    const onCodeFound = ({ message }: ScannedCode) => {
      vin = findVin(message)
      if (vin) video.closest('dialog')?.close()
    }
    const onNoCamera = () => video.replaceWith('无法使用相机')
    const vinCodeFormats: BarcodeFormat[] = ['code_39', 'code_128', 'data_matrix', 'qr_code']
    const scanner = openScanner(video, onCodeFound, onNoCamera, vinCodeFormats)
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
    await showDialog('打开应用', [packageName ?? scheme ?? ''], closeText)
  },
  async openStorePage({ url }) {
    await showDialog('打开应用商店', [url], closeText)
  },
  async openMiniProgram({ id, path }) {
    await showDialog('打开小程序', [id, path], closeText)
  },
  async launchWXMiniProgram({ userName, path }) {
    await showDialog('打开小程序', [userName, path], closeText)
  },
  /** Shows what a phone would share in WeChat, and lets the user confirm it. */
  async share(options) {
    const title = options.to === 'moments' ? '分享到朋友圈' : '分享给微信好友'
    await confirmOrThrow(title, createSharePreview(options), '分享')
  },
  /** Simulates a payment. If the user confirms it, the stand-in back end marks the order as paid. */
  async pay(payment) {
    const [title, orderText] =
      payment.provider === 'wxpay'
        ? ['微信支付', payment.orderInfo.prepayid]
        : ['支付宝支付', payment.orderInfo]
    await confirmOrThrow(title, [orderText], '支付')
    const body = JSON.stringify(payment)
    const headers = { 'content-type': 'application/json' }
    const { ok } = await fetch('/standin/standin/paid', { method: 'POST', headers, body })
    if (!ok) throw new Error('payment failed')
  },

  /**
   * Simulates the sign-in by the number of the phone. Offers a sample number, and the button for the registration.
   */
  async toOneKeyLogin() {
    const phoneNumber = '13805710001'
    // Index of the tapped button: 0 is the phone number, 1 the registration.
    const tappedButton = await showDialog('本机号码一键登录', [], phoneNumber, '注册', '取消')
    if (tappedButton === 0) return { action: SignInAction.confirmed, token: phoneNumber }
    return { action: tappedButton === 1 ? SignInAction.register : SignInAction.left }
  },
  async toNetworkDetection() {
    await showDialog('网络诊断', [navigator.onLine ? '网络正常' : '网络未连接'], closeText)
  },
  async checkPermissions() {
    return { allowed: 1 }
  },
  async startRequestPermissions() {
    return { result: 1 }
  },
  /** Simulates that the inspectors have received the data of the car. */
  async toDetectionOnLine() {
    await showDialog('远程检测', ['已提交'], closeText)
    return { result: 1 }
  },
  async toAuctionDetection20({ vin }) {
    await showDialog('车辆检测', [String(vin)], closeText)
  },
} satisfies Partial<Host>

/**
 * Returns the VIN in the text of a bar code, or "" if there is none. On imported cars the text has an "I" before the
 * VIN. A longer number isn't a VIN.
 */
const findVin = (text: string) => /(?:^|[^0-9A-Z])I?([0-9A-HJ-NPR-Z]{17})(?![0-9A-Z])/.exec(text)?.[1] ?? ''

/** Returns the image and the texts that would be shared, to show them in a dialog. */
function createSharePreview(options: ShareOptions): (string | Node)[] {
  const createImage = (src: string) => (src ? Object.assign(new Image(), { src }) : '')
  if (options.kind === 'image') return [createImage(options.path)]
  const details = options.kind === 'web' ? [options.summary, options.href] : [options.miniProgram.path]
  return [createImage(options.imageUrl), options.title, ...details]
}

const samplePlaces = [
  {
    name: '西湖文化广场',
    address: '浙江省杭州市拱墅区中山北路581号',
    latitude: 30.2793,
    longitude: 120.1617,
  },
  { name: '杭州东站', address: '浙江省杭州市上城区全福桥路2号', latitude: 30.2907, longitude: 120.2131 },
  { name: '滨江区政府', address: '浙江省杭州市滨江区泰安路200号', latitude: 30.2084, longitude: 120.2119 },
]

const sampleContacts = [
  { name: '陈建国', phones: ['139 0571 2201'] },
  { name: '李晓梅', phones: ['13605712202', '0571-88002202'] },
  { name: '欧阳娜', phones: ['+86 138 0571 2203'] },
  { name: '王磊', phones: ['13705712204'] },
  { name: 'Amy', phones: ['13505712205'] },
  { name: '4S店前台', phones: ['0571-88002206'] },
]
