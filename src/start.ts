import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { requestHooks } from './common/api/request'
import { getStaticFilePath } from './common/helpers/staticFile'
import { host, hostInfo, onHostEvent, startHost } from './host'
import { PageStack, pressBack, relaunch, showApp, startPages, type RuntimeOptions } from './runtime'
import { useStore } from './store'
import './styles/app.css'

/** Starts the client with the given screens: those of the app, or of the gallery in development. */
export async function startApp(options: Omit<RuntimeOptions, 'leaveApp'>): Promise<void> {
  await startHost()
  document.documentElement.style.setProperty('--status-bar', `${hostInfo.statusBarHeight}px`)

  const app = createApp(PageStack).use(createPinia())
  app.config.globalProperties.getStaticFilePath = getStaticFilePath
  app.mount('#app')

  requestHooks.region = () => useStore().storeInfo.areaID ?? ''
  requestHooks.signInEnded = () => void relaunch('/pages/login/login')

  onHostEvent('back_press', () => void pressBack())
  onHostEvent('app_show', () => showApp(true))
  onHostEvent('app_hide', () => showApp(false))

  await startPages({ ...options, leaveApp: () => void host.leaveApp() })
}

declare module 'vue' {
  interface ComponentCustomProperties {
    getStaticFilePath: typeof getStaticFilePath
  }
}
