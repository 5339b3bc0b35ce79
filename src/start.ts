import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { requestInBackground, requestHooks, tokenKey } from './common/api/request'
import { messageHandle, moduleFnToNative, updateApp } from './common/helpers/appHandle'
import { checkHostVersion, checkUpdate, installWhenIdle } from './common/helpers/appUpdate'
import { cacheConfigInfo, cacheInit, cacheUserInfo, messageCount } from './common/helpers/cache'
import { isHaveAuthority } from './common/helpers/isHaveAuthority'
import { logError } from './common/helpers/logError'
import { ipInfoKey } from './common/helpers/networkInfo'
import { noMultipleClicks } from './common/helpers/noMultipleClicks'
import { handleExpiredSession } from './common/helpers/session'
import { getStaticFilePath } from './common/helpers/staticFile'
import { clickReport, pageStayMixin, updateWatch } from './common/helpers/statistics'
import { showDebugTip } from './common/helpers/tools'
import { verifyLogin } from './common/helpers/verifyLogin'
import { host, hostInfo, onHostEvent, startHost, notifyHost } from './host'
import { secureStorage, storage } from './host/storage'
import {
  observePages,
  onEvent,
  PageStack,
  handleBackPress,
  setAppVisible,
  startNavigation,
  type RuntimeOptions,
} from './runtime'
import { useBaseConfigInfoStore, useMessageInfoStore, useStore, useUserInfoStore } from './store'
import './styles/app.css'
import './styles/cards.css'

const updateDelay = 500

/** What every template can use. */
const globals = {
  $noMultipleClicks: noMultipleClicks,
  clickUpReport: clickReport,
  getStaticFilePath,
  isHaveAuthority,
}

/** Starts the client with the given screens: those of the app, or of the gallery in development. */
export async function startApp(options: Omit<RuntimeOptions, 'leaveApp'>): Promise<void> {
  // The first screen loads while the host answers, and ahead of the data that every screen takes.
  void options.loadScreen(options.startUrl)
  await startHost()
  document.documentElement.style.setProperty('--status-bar', `${hostInfo.statusBarHeight}px`)

  const app = createApp(PageStack).use(createPinia())
  Object.assign(app.config.globalProperties, globals)
  app.config.errorHandler = logError
  addEventListener('unhandledrejection', event => {
    event.preventDefault()
    logError(event.reason)
  })
  app.mount('#app')

  requestHooks.getRegionId = () => useStore().scope.regionId
  requestHooks.onSessionExpired = handleExpiredSession
  requestHooks.onPermissionsChanged = () => {
    void cacheUserInfo()
    void cacheConfigInfo()
  }
  // The user is a member of staff too. His record names his institution, region and store, and brings those to choose from.
  for (const changed of [
    'onRefreshInstitutionInfo',
    'onRefresStoreList',
    'onRefreshRegion',
    'onRefreshStaffDetail',
  ] as const)
    onEvent(changed, cacheUserInfo)
  const countMessages = () =>
    requestInBackground(() => void (useUserInfoStore().token && messageCount()), true)
  onEvent('onRefresMessageList', countMessages)
  observePages(pageStayMixin)
  observePages((page, hook) => {
    if (hook !== 'show') return
    installWhenIdle()
    void host.statusBarText({ colour: page.window.navigationBarTextStyle ?? 'black' })
  })
  onHostEvent('back_press', () => void handleBackPress())
  onHostEvent('app_show', onShow)
  // Nobody tells of the messages that come while the app is away.
  onHostEvent('app_show', countMessages)
  onHostEvent('app_hide', onHide)

  launch()
  // Without a sign-in the entry screen would only load to be replaced.
  const startUrl = secureStorage.get(tokenKey) ? options.startUrl : '/pages/login/login'
  await startNavigation({ ...options, startUrl, leaveApp: () => void host.leaveApp() })
  // Whoever has switched away meanwhile sees it when he comes back.
  if (useMessageInfoStore().isAppShow) onShow()
}

/** Each step starts its own work; none waits for another. */
function launch(): void {
  storage.remove(ipInfoKey)
  // Home stands with the tools of the stored user until the fresh record comes.
  if (useUserInfoStore().userInfo.id) useBaseConfigInfoStore().initManageTool()
  // A start shows all stores: home does not name the one that was chosen last.
  useStore().mutationsStore({})
  cacheInit()
  updateApp()
  messageHandle()
  showDebugTip()
  void updateWatch()
  moduleFnToNative()
  void host.lockAppearance()
}

/** The app comes to the front, at the start and each time again. */
function onShow(): void {
  useMessageInfoStore().isAppShow = true
  setAppVisible(true)
  verifyLogin()
  notifyHost('on_foreground_status', { isShow: 1 })
  setTimeout(() => void checkUpdate(), updateDelay)
  void checkHostVersion()
}

function onHide(): void {
  useMessageInfoStore().isAppShow = false
  setAppVisible(false)
  notifyHost('on_foreground_status', { isShow: 0 })
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $noMultipleClicks: typeof noMultipleClicks
    clickUpReport: typeof clickReport
    getStaticFilePath: typeof getStaticFilePath
    isHaveAuthority: typeof isHaveAuthority
  }
}
