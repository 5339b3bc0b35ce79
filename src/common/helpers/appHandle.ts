import type { Id } from '@/common/api/types/common'
import { host, hostInfo, onHostEvent, notifyHost, type AndroidPermission, type Push } from '@/host'
import { emit, modal, openScreen, type QueryInput } from '@/runtime'
import { useMessageInfoStore, useUserInfoStore } from '@/store'
import { PermissionResult } from './permissionResult'

export { updateAppProgram } from './appUpdate'
export { PermissionResult }

declare module '@/runtime' {
  interface AppEvents {
    /** The user has received or read a message. */
    onRefresMessageList: []
  }
}

/** A message of the server, from a push notification or from the message list. */
export interface PushMessage {
  /** Code of the screen that the message opens. */
  fb: number
  /** Id of the record that the message is about. */
  pid: Id
  /** Id of the message itself. */
  id?: Id
  /** Set to any value if the message is about one poster; missing or null if it is about posters in general. */
  isMemberShareTemplate?: number | null
}

const isAndroid = () => hostInfo.platform === 'android'

/** Registers the signed-in user for push messages. */
export function initApp(): void {
  const { voIp: pushAlias } = useUserInfoStore().userInfo
  if (pushAlias) notifyHost('loginJPush', pushAlias)
}

/** Stops the push messages of the user who has signed out. */
export const logoutJPush = () => notifyHost('logoutJPush')

/** Lets the native app look for a newer version of itself. Only on Android. */
export function updateApp(): void {
  if (isAndroid()) void host.upgradeAppFunc()
}

/** Handles push messages from now on, and notifies the native app that it may send them. */
export function messageHandle(): void {
  onPush('push_message', push => openMessageOnce(parsePush(push)))
  // Only Android phones have this channel, so its messages are always JSON texts.
  onPush('push_message_sys_channel', push => openMessageOnce(parsePush(push, { isJsonText: true })))
  onPush('push_message_arrived', push => void offerMessage(push))
  notifyHost('init_complete')
}

/** Calls `handlePush` for each push message of one kind. Errors are only logged: the user can't repair a message. */
function onPush(
  event: 'push_message' | 'push_message_sys_channel' | 'push_message_arrived',
  handlePush: (push: Push) => void,
): void {
  onHostEvent(event, push => {
    try {
      handlePush(push)
      emit('onRefresMessageList')
    } catch (error) {
      console.error(error)
    }
  })
}

/** Returns the server's message in a push. Android sends it as JSON text in `extras`, the iPhone as plain fields. */
function parsePush(push: Push, { isJsonText = isAndroid() } = {}): PushMessage | undefined {
  if (!isJsonText) return push as PushMessage
  return push.extras ? JSON.parse(push.extras) : undefined
}

/** Shows a message that is received while the user works in the app, and opens its record if the user wants to. */
async function offerMessage(push: Push): Promise<void> {
  if (!useMessageInfoStore().isAppShow || isDuplicate(push)) return
  const { title, body } = getNotificationText(push)
  const wantsToOpen = await modal({
    title,
    content: body ?? '',
    confirmText: '去查看',
    staysOnLeave: true,
  })
  if (wantsToOpen) openMessageOnce(parsePush(push))
}

/** Returns the title and text of a push notification. On the iPhone they are in `aps.alert`, which may be only a text. */
function getNotificationText(push: Push): { title?: string; body?: string } {
  const alert = push.aps?.alert
  if (typeof alert === 'string') return { body: alert }
  return alert ?? { title: push.title, body: push.content }
}

/** Opens the record of a message, unless the same message was opened within the last 3 seconds. */
function openMessageOnce(message: PushMessage | undefined): void {
  if (message && !isDuplicate([message.fb, message.pid, message.id])) messageJumpPage(message)
}

/** The messages of the last seconds, as JSON. Some phones deliver a message twice, even through two channels. */
const recentMessages = new Set<string>()
const duplicateWindowMs = 3000

/** Whether the same message was already handled within the last 3 seconds. Remembers a new message. */
function isDuplicate(message: unknown): boolean {
  const json = JSON.stringify(message)
  if (recentMessages.has(json)) return true
  recentMessages.add(json)
  setTimeout(() => recentMessages.delete(json), duplicateWindowMs)
  return false
}

const approvalUrl = '/manageApproval/approvalDetail'

/** The screen for each message code (`fb`). Without `query`, the id of the message's record is passed as `id`. */
const messageScreens: { codes: number[]; url: string; query?: (recordId: Id) => QueryInput }[] = [
  { codes: [100, 101, 102, 103, 104, 107, 108, 109, 110, 111], url: '/manageCar/carDetail/carDetail' },
  { codes: [105], url: '/manageCar/carTransferDetail/carTransferDetail', query: id => ({ id, tabType: 1 }) },
  { codes: [106], url: '/manageCar/carTransferDetail/carTransferDetail', query: id => ({ id, tabType: 2 }) },
  { codes: [200, 201, 202, 203], url: '/manageClue/cluePurchaseDetail/cluePurchaseDetail' },
  {
    codes: [204, 205, 206, 207, 208, 210, 211, 212, 213, 214],
    url: '/manageWorkOrder/assessDetail/assessDetail',
  },
  { codes: [209], url: '/manageWorkOrder/assessPurchasePricingDetail/assessPurchasePricingDetail' },
  { codes: [300, 301, 302, 303], url: '/manageClue/clueSaleDetail/clueSaleDetail' },
  { codes: [400, 401, 402, 403, 404, 500, 501], url: '/manageAuction/auctionDetail/auctionDetail' },
  { codes: [600, 601, 602, 603], url: `${approvalUrl}/approvalPurchaseDetail` },
  { codes: [610, 611, 612, 613], url: `${approvalUrl}/approvalSalePriceDetail` },
  { codes: [620, 621, 622, 623], url: `${approvalUrl}/approvalSaleDetail` },
  { codes: [624, 625, 626, 627], url: `${approvalUrl}/approvalPurchaseReturnDetail` },
  { codes: [700], url: '/manageFinance/financeDetail/financePurchasePaymentDetail' },
  { codes: [710], url: '/manageFinance/financeDetail/financeSalesCollectionDetail' },
  { codes: [711, 712, 713, 714], url: `${approvalUrl}/approvalSaleReturnDetail` },
  { codes: [715, 716, 717], url: `${approvalUrl}/approvalPurchaseClueDetail` },
  { codes: [718, 719, 720], url: `${approvalUrl}/approvalAssessDetail` },
  { codes: [721, 722, 723], url: `${approvalUrl}/approvalSaleClueDetail` },
  {
    codes: [801, 802],
    url: '/pages/center/institutionalInformation/institutionalInformation',
    query: () => ({}),
  },
  {
    codes: [900],
    url: '/manageCar/carOpportunityDetail/carOpportunityDetail',
    query: userid => ({ userid }),
  },
]

/** The code of messages about posters. */
const posterMessageCode = 800

/** Opens the record that a message is about. Does nothing if the message's code has no screen. */
export function messageJumpPage(message: PushMessage | undefined): void {
  if (!message) return
  const { fb: code, pid: recordId } = message
  if (code === posterMessageCode) {
    openPosterMessage(message)
    return
  }
  const screen = messageScreens.find(({ codes }) => codes.includes(code))
  if (!screen) return
  const query = screen.query ? screen.query(recordId) : { id: recordId }
  openWithoutOpener(screen.url, query)
}

/** Opens the poster that a message is about, or all posters if it isn't about a certain one. */
function openPosterMessage({ pid, isMemberShareTemplate }: PushMessage): void {
  const posterListUrl = '/pages/marketTemplate/marketCreativePoster'
  const posterDetailUrl = `${posterListUrl}Detail`
  const isAboutOnePoster = (isMemberShareTemplate ?? null) !== null
  if (isAboutOnePoster) openWithoutOpener(posterDetailUrl, { id: pid })
  else openWithoutOpener(posterListUrl, {})
}

/** Opens a screen without an opener (null), so that what the user picks there isn't sent to the screen below. */
const openWithoutOpener = (url: string, query: QueryInput) => void openScreen(url, query, null)

/** Lets the native app request an image. The user picks it from the album. */
export function moduleFnToNative(): void {
  onHostEvent('chooseImage', async () => {
    try {
      const pickedImages = await host.pickImages({
        count: 1,
        sourceType: ['album'],
        sizeType: ['original', 'compressed'],
        crop: { quality: 100, width: 800, height: 600, resize: false },
      })
      await host.chooseImageCallBack(pickedImages)
    } catch {
      // The user has not picked an image.
    }
  })
}

/** Scans a VIN with the camera. Returns an empty `vin` if the user cancels or doesn't allow the camera. */
export async function openScanVin(): Promise<{ vin: string }> {
  const permissions = ['android.permission.CAMERA'] as const
  const { result } = await startRequestPermissions({ intro: '用于扫描VIN码', permissions })
  if (result !== PermissionResult.granted) return { vin: '' }
  // `scanVin` fails if the user leaves the camera before it has found a VIN.
  return host.scanVin().catch(() => ({ vin: '' }))
}

/** Opens the native app's test of the connection to the server. */
export const detectionNetwork = host.toNetworkDetection

/** How the native app's sign-in by the phone's own number has ended. */
const OneKeyLoginAction = { finished: 1, cancelled: 2, register: 3 } as const

/**
 * Signs the user in by the phone's own number. Returns `action` 1 with either a `token` of the mobile carrier or an
 * `errorMsg` for the user. Any other `action` means that the user has left or is registering: there is nothing to do.
 * The native app expects `click` to be 1.
 */
export async function oneKeyLogin(click = 0): Promise<{ action: number; token?: string; errorMsg?: string }> {
  const result = await host.toOneKeyLogin({ click })
  if (result.action === OneKeyLoginAction.finished) return result
  if (result.action === OneKeyLoginAction.register) void openScreen('/pages/login/register')
  else if (result.action !== OneKeyLoginAction.cancelled) throw new Error('返回类型错误')
  return { action: result.action }
}

/**
 * Checks Android permissions: `allowed` is 1 if all of them are granted, otherwise 0. Returns undefined on other
 * systems, which have no such check. The native app expects `request` to be 0.
 */
export async function checkPermissions(options: {
  permissions: readonly AndroidPermission[]
  request: number
}): Promise<{ allowed: number } | undefined> {
  return isAndroid() ? host.checkPermissions(options) : undefined
}

/**
 * Shows the user why the app needs Android permissions, then requests them. Returns a `PermissionResult`. On iPhones and
 * in browsers the system asks the user when the function is used.
 */
export async function startRequestPermissions(options: {
  intro: string
  permissions: readonly AndroidPermission[]
}): Promise<{ result: number }> {
  return isAndroid() ? host.startRequestPermissions(options) : { result: PermissionResult.granted }
}
