import { createPinia } from 'pinia'
import { createApp, type Component } from 'vue'
import { requestHooks } from './common/api/request'
import { getStaticFilePath } from './common/helpers/staticFile'
import { host, hostInfo, onHostEvent, startHost } from './host'
import { routes } from './routes'
import { PageStack, pressBack, relaunch, showApp, startPages } from './runtime'
import { useStore } from './store'
import './styles/app.css'

/** Every screen lies at its route's path and is loaded when it first opens. */
const screens = import.meta.glob<Component>(['./{pages,manage*}/**/*.vue', '!./**/components/**'], {
  import: 'default',
})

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

await startPages({
  routes,
  screen: path => screens[`.${path}.vue`],
  entry: '/pages/home/home',
  leaveApp: () => void host.leaveApp(),
})

declare module 'vue' {
  interface ComponentCustomProperties {
    getStaticFilePath: typeof getStaticFilePath
  }
}
