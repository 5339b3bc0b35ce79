/**
 * Everything that the native host app, its plugin and the system do for the client. Arguments and answers are
 * plain JSON: the native side gets them as messages (docs/host.md), a browser does what a browser can.
 *
 * A file path is an address that the web view can show and fetch.
 */
export interface HostCommands {
  /** Asked once, before anything else. */
  start(): HostInfo

  // The app
  closeSplash(): void
  /** Portrait only, light style. */
  lockAppearance(): void
  leaveApp(): void
  /** The colour of the clock and the signs in the status bar, as the screen on top needs it. */
  statusBarText(options: { colour: 'white' | 'black' }): void
  /** A small label that floats over the app, at first so far from the right and the bottom; it can be dragged. */
  showLabel(options: { text: string; width: number; height: number; right: number; bottom: number }): void
  /** Size in bytes of what the web view has cached. */
  cacheSize(): number
  clearCache(): void
  /** Fails when nothing has come for a minute, like every request. */
  download(options: { url: string }): { status: number; path: string }
  installPackage(options: { path: string; force: boolean }): void

  // Storage that the system protects
  secureWrite(options: { key: string; value: string | null }): void

  // Pictures and documents
  pickImages(options: PickOptions): { tempFilePaths: string[] }
  compressImage(options: { path: string; quality: number }): { path: string }
  saveToAlbum(options: { path: string }): { path: string }
  openDocument(options: { url: string }): void

  // The phone
  copyText(options: { text: string }): void
  /** What was last copied, in this app or another. */
  copiedText(): { text: string }
  dial(options: { phone: string }): void
  vibrate(): void
  networkType(): string
  chooseLocation(): { name: string; address: string; latitude: number; longitude: number }
  contacts(): { name: string; phones: string[] }[]
  /** Android names a package, iOS a scheme. */
  launchApp(options: { packageName?: string; scheme?: string }): void
  /** The page of an app in the phone's app store. */
  openStorePage(options: { url: string }): void
  /** Reads a vehicle identification number with the camera; an empty text when none was read. */
  scanVin(): { vin: string }

  // Other apps
  share(options: ShareOptions): void
  openMiniProgram(options: { id: string; type: number; path: string }): void
  /** Settles when the user has paid; fails when not. */
  pay(options: PayOptions): void

  // Web pages inside the app: used through `openWebView`
  webViewOpen(options: WebViewOptions & { id: number }): void
  webViewDo(options: { id: number; action: WebViewAction; value?: string }): void

  // The plugin, by its own names
  upgradeAppFunc(): void
  toNetworkDetection(options: Record<NetworkDetectionField, string>): unknown
  toOneKeyLogin(options: { click: number }): { action: number; token?: string; errorMsg?: string }
  checkPermissions(options: { permissions: string[]; request: number }): { allowed: number }
  startRequestPermissions(options: { intro: string; permissions: string[] }): { result: number }
  chooseImageCallBack(options: { tempFilePaths: string[] }): void
  toMiddleService(options: { url: string; param: Record<string, unknown> }): void
  toRecordVideo(): { video_local_path: string }
  uploadVideo(options: { auth: string; address: string; videoId: string; filePath: string }): { code: number }
  /** The user has left the upload: it ends. */
  leaveVideoUpload(options: { videoId: string }): void
  launchWXMiniProgram(options: {
    userName: string
    miniprogramType: number
    path: string
    extData: string
  }): void
  toDetectionOnLine(options: Record<string, unknown>): { result: number }
  toAuctionDetection20(options: Record<string, unknown>): void
}

export type NetworkDetectionField =
  | 'userName'
  | 'version'
  | 'netCheckDomain'
  | 'netCheckStaticPage'
  | 'netCheckStaticResource'
  | 'netDiagnosticsDomain'
  | 'netSpeedDownloadUrl'

export interface HostInfo {
  platform: 'android' | 'ios'
  /** Version of the native app, dotted; absent on some devices. */
  hostVersion?: string
  hostPackageName: string
  /** Height of the status bar that the content extends under, in CSS pixels. */
  statusBarHeight: number
  deviceId: string
  deviceBrand: string
  deviceModel: string
  osName: string
  osVersion: string
  apiLevel?: number
  /** What the secure store holds. */
  secure: Record<string, string>
}

export type PickOptions = {
  count?: number
  sourceType?: ('camera' | 'album')[]
  sizeType?: ('original' | 'compressed')[]
  crop?: { quality: number; width: number; height: number; resize: boolean }
}

export type ShareOptions = { to: 'friend' | 'moments' } & (
  | { kind: 'web'; href: string; title: string; summary: string; imageUrl: string }
  | { kind: 'image'; path: string }
  | {
      kind: 'miniProgram'
      title: string
      imageUrl: string
      miniProgram: { id: string; path: string; type: number; webUrl: string }
    }
)

export type PayOptions =
  | {
      provider: 'wxpay'
      orderInfo: Record<
        'appid' | 'noncestr' | 'package' | 'partnerid' | 'prepayid' | 'timestamp' | 'sign',
        string
      >
    }
  | { provider: 'alipay'; orderInfo: string }

export interface WebViewOptions {
  url: string
  /** Distance from the top and the bottom of the window, in CSS pixels. */
  top: number
  bottom: number
  /** True: the page loads nothing by itself; each navigation is reported instead. */
  intercept?: boolean
}

export type WebViewAction = 'show' | 'hide' | 'load' | 'reload' | 'back' | 'run' | 'intercept' | 'close'

/**
 * A push message. Android hands over the service's record as text in `extras`, beside the notification's title and
 * text; the iPhone the record itself, beside the notification in `aps`.
 */
export interface Push {
  extras?: string
  title?: string
  content?: string
  aps?: { alert: { title: string; body: string } }
}

/** What the host tells the client unasked. */
export interface HostEvents {
  app_show: undefined
  app_hide: undefined
  /** The phone's back key. */
  back_press: undefined
  /** The user has tapped a notification: its record opens. */
  push_message: Push
  /** The same from the phone maker's own channel, with `extras` on the iPhone too. */
  push_message_sys_channel: Push
  /** A message has come while the app runs: the client asks whether to open it. */
  push_message_arrived: Push
  /** The native side wants a picture from the album; it comes with the command `chooseImageCallBack`. */
  chooseImage: undefined
  web_view: { id: number } & WebViewEvent
}

export type WebViewEvent =
  | { kind: 'loading' | 'loaded'; title: string; url: string; canGoBack: boolean }
  /** The document's title 600 ms after each load: many pages set it by script. */
  | { kind: 'titled'; title: string }
  | { kind: 'failed' }
  | { kind: 'navigate'; url: string }
  | { kind: 'message'; action: string; data: unknown }

/** What the client tells the host unasked. */
export interface ClientEvents {
  /** From now on the client hears push messages. */
  init_complete: undefined
  /** The user's name at the push service. */
  loginJPush: string
  /** Nobody is signed in any more: no message may come for the former user. */
  logoutJPush: undefined
  on_foreground_status: { isShow: 0 | 1 }
  /** The user wants the native app's page in the store. */
  on_app_jumpToStore: undefined
  /** Another package has been installed: load it. */
  on_reopen_uni: undefined
}

export type CommandName = keyof HostCommands
export type Host = {
  [N in CommandName]: (...options: Parameters<HostCommands[N]>) => Promise<ReturnType<HostCommands[N]>>
}
