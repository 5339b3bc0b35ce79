import type { Component } from 'vue'
import { routes } from '@/routes'
import {
  addButton,
  hiddenButton,
  bottomPanel,
  pullDownRefresh,
  screen,
  createRoutes,
  searchButton,
} from '@/routes/routeBuilders'
import * as runtime from '@/runtime'
import { startApp } from '@/start'

// The gallery shows every shared component in its states, and screens on which the runtime is tried. It is
// served in development only, beside the real screens, and never reaches the package.
const screens = {
  ...import.meta.glob<Component>('./**/*.vue', { import: 'default' }),
  ...import.meta.glob<Component>(['../src/{pages,manage*}/**/*.vue', '!../src/**/components/**'], {
    import: 'default',
  }),
}
const names = Object.keys(import.meta.glob('./components/*.vue')).map(file =>
  file.slice('./'.length, -'.vue'.length),
)

// The browser tests open screens as another screen would.
Object.assign(window, { runtime })

await startApp({
  routes: [
    ...routes,
    ...createRoutes(
      'gallery',
      screen('contents', '组件一览'),
      screen('runtime/stack', '层', pullDownRefresh, hiddenButton(addButton), searchButton),
      screen('runtime/panel', '', bottomPanel),
      ...names.map(name => screen(name, name.split('/')[1]!)),
    ),
  ],
  loadScreen: async path =>
    (screens[path.replace(/^\/gallery/, '.') + '.vue'] ?? screens[`../src${path}.vue`])?.(),
  startUrl: '/gallery/contents',
})
