import { getHotUpdateInfo } from '@/common/api/module/system'
import { host, hostInfo, tellHost } from '@/host'
import { storage } from '@/host/storage'
import { modal, openLoading, topPage } from '@/runtime'
import { settings } from '@/settings'
import { useStore } from '@/store'

const leastHostVersion = '1.4.2'
/** The version installed last: one that left this package as it was is not installed again and again. */
const installedKey = '_qd_installed_version_'

/** The version that the service announced last, until its package is installed. */
let announced = ''
let installing = false

/** Asks for the current resource package and installs another one than this, as soon as it disturbs nobody. */
export async function checkUpdate(): Promise<void> {
  try {
    const { data } = await getHotUpdateInfo({ version: settings.version })
    if (!data) return
    if (data.appUrl) useStore().mutationAppDownUrl(data.appUrl)
    const known = [settings.version, storage.get(installedKey)]
    announced = known.includes(data.version) ? '' : data.version
    installWhenIdle()
  } catch (error) {
    if (error instanceof Error) console.error(error)
  }
}

/** A form that is being filled in must not vanish: only the tabs and the sign-in are left for a new package. */
export function installWhenIdle(): void {
  const page = topPage()
  if (announced && (page?.entry.meta.isTabBar || page?.route.startsWith('pages/login/')))
    void updateAppProgram()
}

/** Downloads, checks and installs the newest resource package; the host then opens the app anew. */
export async function updateAppProgram(force = true): Promise<void> {
  const { appDownUrl } = useStore()
  if (installing || !appDownUrl.startsWith('https://')) return
  installing = true
  const endLoading = openLoading(hostInfo.platform === 'android' ? '资源更新中...' : '', { forcedEnd: false })
  try {
    const path = await checkedPackage(appDownUrl)
    if (!path) return
    await host.installPackage({ path, force })
    storage.set(installedKey, announced)
    announced = ''
    await host.clearCache()
    tellHost('on_reopen_uni')
  } catch (error) {
    console.error(error)
  } finally {
    endLoading()
    installing = false
  }
}

/**
 * The downloaded package, if its publisher made it: the file beside it (".sig") holds a signature over the
 * package's bytes followed by its version, so that an old package can't pass for a new one.
 */
async function checkedPackage(url: string): Promise<string | undefined> {
  const fresh = (address: string) => host.download({ url: `${address}?t=${Date.now()}` })
  const [resource, signature] = [await fresh(url), await fresh(`${url}.sig`)]
  if (resource.status !== 200 || signature.status !== 200 || !settings.packagePublicKey) return undefined
  const read = async (path: string) => (await fetch(path)).arrayBuffer()
  const signed = await new Blob([await read(resource.path), announced || settings.version]).arrayBuffer()
  const algorithm = { name: 'RSASSA-PKCS1-v1_5', hash: 'SHA-256' }
  const key = await crypto.subtle.importKey('spki', bytes(settings.packagePublicKey), algorithm, false, [
    'verify',
  ])
  const valid = await crypto.subtle.verify(algorithm, key, await read(signature.path), signed)
  return valid ? resource.path : undefined
}

const bytes = (base64: string) => Uint8Array.from(atob(base64), letter => letter.charCodeAt(0))

/** The iPhone's store brings the native app: asks the user to get it there when this one is too old. */
export async function checkHostVersion(): Promise<void> {
  const { hostVersion, platform } = hostInfo
  if (settings.environment !== 'production' || platform !== 'ios' || !hostVersion) return
  if (compareVersions(hostVersion, leastHostVersion) >= 0) return
  const content = '发现新版本，前去商店更新。'
  const options = {
    title: '温馨提示',
    content,
    confirmText: '确定',
    confirmColor: '#327FFF',
    showCancel: false,
  }
  if (await modal(options)) tellHost('on_app_jumpToStore')
}

/** Compares dotted versions number by number: 1.10.0 is newer than 1.4.2. */
export function compareVersions(one: string, other: string): number {
  const [left, right] = [one, other].map(version => version.split('.').map(Number))
  for (let place = 0; place < 4; place++) {
    const difference = (left![place] ?? 0) - (right![place] ?? 0)
    if (difference) return difference
  }
  return 0
}
