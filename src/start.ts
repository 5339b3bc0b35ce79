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

const updateCheckDelayMs = 500

/** These functions can be called in all templates without an import. */
const templateFunctions = {
  $noMultipleClicks: noMultipleClicks,
  clickUpReport: clickReport,
  getStaticFilePath,
  isHaveAuthority,
}

/** Starts the app. `options` contains its screens; the gallery of the development build adds some of its own. */
export async function startApp(options: Omit<RuntimeOptions, 'leaveApp'>): Promise<void> {
  // Load the first screen while the native app starts, before the data that all screens need.
  void options.loadScreen(options.startUrl)
  await startHost()
  document.documentElement.style.setProperty('--status-bar', `${hostInfo.statusBarHeight}px`)

  try {
    mountApp()
    connectRequests()
    listenToEvents()
    runStartTasks()

    // Open the sign-in screen directly if the user isn't signed in. Otherwise home would load first and be replaced at
    // once.
    const startUrl = secureStorage.get(tokenKey) ? options.startUrl : '/pages/login/login'
    await startNavigation({ ...options, startUrl, leaveApp: () => void host.leaveApp() })
  } finally {
    // Call `onAppShow` even if the start has failed: it looks for a new web package, which may repair the start.
    // If the user has switched to another app during the start, the event `app_show` calls it when they return.
    if (useMessageInfoStore().isAppShow) onAppShow()
  }
}

/** Shows the pages of the app. Also logs all errors that no other code has handled. */
function mountApp(): void {
  const app = createApp(PageStack).use(createPinia())
  Object.assign(app.config.globalProperties, templateFunctions)
  app.config.errorHandler = logError
  addEventListener('unhandledrejection', event => {
    event.preventDefault()
    logError(event.reason)
  })
  app.mount('#app')
}

/**
 * Tells the request layer which region is selected, and what to do when the session or the permissions have changed.
 */
function connectRequests(): void {
  requestHooks.getRegionId = () => useStore().scope.regionId
  requestHooks.onSessionExpired = handleExpiredSession
  requestHooks.onPermissionsChanged = () => {
    void cacheUserInfo()
    void cacheConfigInfo()
  }
}

/**
 * The events after which the user's record is loaded again, because it contains their institution, region, store and
 * staff data.
 */
const userInfoEvents = [
  'onRefreshInstitutionInfo',
  'onRefresStoreList',
  'onRefreshRegion',
  'onRefreshStaffDetail',
] as const

/** Listens to the events of the app and of the native app for as long as the app runs. */
function listenToEvents(): void {
  for (const event of userInfoEvents) onEvent(event, cacheUserInfo)
  onEvent('onRefresMessageList', updateMessageCount)

  observePages(pageStayMixin)
  observePages((page, hook) => {
    if (hook !== 'show') return
    installWhenIdle()
    void host.statusBarText({ colour: page.window.navigationBarTextStyle ?? 'black' })
  })

  onHostEvent('back_press', () => void handleBackPress())
  onHostEvent('app_show', onAppShow)
  // The app isn't notified of messages that are received while it is in the background.
  onHostEvent('app_show', updateMessageCount)
  onHostEvent('app_hide', onAppHide)
}

/** Loads the number of unread messages. Shows neither the loading overlay nor errors. */
function updateMessageCount(): void {
  requestInBackground(
    () => {
      if (useUserInfoStore().token) void messageCount()
    },
    { hideErrorToast: true },
  )
}

/** Starts the tasks that the app does once at each start. They run at the same time: none waits for another. */
function runStartTasks(): void {
  storage.remove(ipInfoKey)
  // Home shows the tools of the stored user until the current record has loaded.
  if (useUserInfoStore().userInfo.id) useBaseConfigInfoStore().initManageTool()
  // After a start, show all stores instead of the scope that was selected last, because home doesn't show its name.
  useStore().mutationsStore({})
  cacheInit()
  updateApp()
  messageHandle()
  showDebugTip()
  void updateWatch()
  moduleFnToNative()
  void host.lockAppearance()
}

/** Called after the start, and whenever the user returns to the app. */
function onAppShow(): void {
  try {
    useMessageInfoStore().isAppShow = true
    setAppVisible(true)
    verifyLogin()
    notifyHost('on_foreground_status', { isShow: 1 })
  } finally {
    // Do this even if a step above has failed, because only a new web package can repair it.
    setTimeout(() => void checkUpdate(), updateCheckDelayMs)
  }
  void checkHostVersion()
}

/** Called when the user switches to another app. */
function onAppHide(): void {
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
