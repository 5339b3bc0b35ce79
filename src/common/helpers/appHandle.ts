import type { Id } from '@/common/api/types/common'
import { host, hostInfo, onHostEvent, notifyHost, type AndroidPermission, type Push } from '@/host'
import { emit, modal, openScreen, type QueryInput } from '@/runtime'
import { useMessageInfoStore, useUserInfoStore } from '@/store'

export { updateAppProgram } from './appUpdate'

declare module '@/runtime' {
  interface AppEvents {
    /** A message has arrived or was read. */
    onRefresMessageList: []
  }
}

/** A message of the service, from a push or from the message list. */
export interface PushMessage {
  /** Picks the screen that the message opens. */
  fb: number
  /** The record it is about. */
  pid: Id
  /** The message itself. */
  id?: Id
  /** Present, whatever its value, when a poster message names one poster. */
  isMemberShareTemplate?: number | null
}

const isAndroid = () => hostInfo.platform === 'android'

/** Names the user for the push service. */
export function initApp(): void {
  const { voIp } = useUserInfoStore().userInfo
  if (voIp) notifyHost('loginJPush', voIp)
}

export const logoutJPush = () => notifyHost('logoutJPush')

/** The native app's own check for an upgrade. */
export function updateApp(): void {
  if (isAndroid()) void host.upgradeAppFunc()
}

/** Listens for push messages, then tells the host that the client is ready for them. */
export function messageHandle(): void {
  hear('push_message', push => openRecord(messageOf(push)))
  hear('push_message_sys_channel', push => openRecord(messageOf(push, true)))
  hear('push_message_arrived', push => void askToOpen(push))
  notifyHost('init_complete')
}

/** An unreadable push opens nothing and disturbs nobody. */
function hear(
  event: 'push_message' | 'push_message_sys_channel' | 'push_message_arrived',
  handle: (push: Push) => void,
): void {
  onHostEvent(event, push => {
    try {
      handle(push)
      emit('onRefresMessageList')
    } catch (error) {
      console.error(error)
    }
  })
}

function messageOf(push: Push, asText = isAndroid()): PushMessage | undefined {
  if (!asText) return push as PushMessage
  return push.extras ? JSON.parse(push.extras) : undefined
}

async function askToOpen(push: Push): Promise<void> {
  if (!useMessageInfoStore().isAppShow || isRepeated(push)) return
  const alert = push.aps?.alert ?? { title: push.title, body: push.content }
  const { title, body } = typeof alert === 'string' ? { title: undefined, body: alert } : alert
  const question = { title, content: body ?? '', confirmText: '去查看' }
  if (await modal(question)) openRecord(messageOf(push))
}

function openRecord(message: PushMessage | undefined): void {
  if (message && !isRepeated([message.fb, message.pid, message.id])) messageJumpPage(message)
}

/** Some phones deliver a message twice, by two ways even. */
const recent = new Set<string>()
const repeatTime = 3000

function isRepeated(message: unknown): boolean {
  const text = JSON.stringify(message)
  if (recent.has(text)) return true
  recent.add(text)
  setTimeout(() => recent.delete(text), repeatTime)
  return false
}

const approval = '/manageApproval/approvalDetail'

/** Route codes and the screen that each of them opens, with the message's record as `id` unless told otherwise. */
const messageScreens: { codes: number[]; url: string; query?: (pid: Id) => QueryInput }[] = [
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
  { codes: [600, 601, 602, 603], url: `${approval}/approvalPurchaseDetail` },
  { codes: [610, 611, 612, 613], url: `${approval}/approvalSalePriceDetail` },
  { codes: [620, 621, 622, 623], url: `${approval}/approvalSaleDetail` },
  { codes: [624, 625, 626, 627], url: `${approval}/approvalPurchaseReturnDetail` },
  { codes: [700], url: '/manageFinance/financeDetail/financePurchasePaymentDetail' },
  { codes: [710], url: '/manageFinance/financeDetail/financeSalesCollectionDetail' },
  { codes: [711, 712, 713, 714], url: `${approval}/approvalSaleReturnDetail` },
  { codes: [715, 716, 717], url: `${approval}/approvalPurchaseClueDetail` },
  { codes: [718, 719, 720], url: `${approval}/approvalAssessDetail` },
  { codes: [721, 722, 723], url: `${approval}/approvalSaleClueDetail` },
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

/** Opens the record that a message is about; a code without a screen opens nothing. */
export function messageJumpPage(message: PushMessage | undefined): void {
  if (!message) return
  const { fb, pid, isMemberShareTemplate } = message
  const poster = '/pages/marketTemplate/marketCreativePoster'
  const screen = messageScreens.find(({ codes }) => codes.includes(fb))
  if (screen) void openScreen(screen.url, screen.query ? screen.query(pid) : { id: pid }, null)
  else if (fb === 800 && (isMemberShareTemplate ?? null) === null) void openScreen(poster, {}, null)
  else if (fb === 800) void openScreen(`${poster}Detail`, { id: pid }, null)
}

/** The host asks for a picture from the album, for itself. */
export function moduleFnToNative(): void {
  onHostEvent('chooseImage', async () => {
    try {
      const picked = await host.pickImages({
        count: 1,
        sourceType: ['album'],
        sizeType: ['original', 'compressed'],
        crop: { quality: 100, width: 800, height: 600, resize: false },
      })
      await host.chooseImageCallBack(picked)
    } catch {
      // The user chose none.
    }
  })
}

/** Scans a vehicle identification number; an empty text when nothing was read. */
export async function openScanVin(): Promise<{ vin: string }> {
  const permissions = ['android.permission.CAMERA'] as const
  const { result } = await startRequestPermissions({ intro: '用于扫描VIN码', permissions })
  // The user may come back without a read.
  return result === 1 ? host.scanVin().catch(() => ({ vin: '' })) : { vin: '' }
}

export const detectionNetwork = host.toNetworkDetection

/**
 * The sign-in by the phone's own number. `action` 1 brings the carrier's token or a text for the user; any other
 * brings nothing, since the user has left or goes on to the registration.
 */
export async function oneKeyLogin(click = 0): Promise<{ action: number; token?: string; errorMsg?: string }> {
  const answer = await host.toOneKeyLogin({ click })
  if (answer.action === 1) return answer
  if (answer.action === 3) void openScreen('/pages/login/register')
  else if (answer.action !== 2) throw new Error('返回类型错误')
  return { action: answer.action }
}

/** Android's permissions; elsewhere there is nothing to tell. */
export async function checkPermissions(options: {
  permissions: readonly AndroidPermission[]
  request: number
}): Promise<{ allowed: number } | undefined> {
  return isAndroid() ? host.checkPermissions(options) : undefined
}

export const PermissionResult = { granted: 1 } as const

/**
 * Shows the user why the app needs Android permissions, then requests them. Returns a `PermissionResult`. On iPhones and
 * in browsers the system asks the user when the function is used.
 */
export async function startRequestPermissions(options: {
  intro: string
  permissions: readonly AndroidPermission[]
}): Promise<{ result: number }> {
  return isAndroid() ? host.startRequestPermissions(options) : { result: 1 }
}
