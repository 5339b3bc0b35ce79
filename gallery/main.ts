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

// The gallery shows the shared components in all their states, and has screens for the tests of the runtime. It also
// contains all screens of the app. It is only used in development and in tests, and isn't part of the app.

const galleryScreens = import.meta.glob<Component>('./**/*.vue', { import: 'default' })
const appScreens = import.meta.glob<Component>(
  ['../src/{pages,manage*}/**/*.vue', '!../src/**/components/**'],
  {
    import: 'default',
  },
)
/** Paths of the screens that show components, such as "components/cards". */
const componentPaths = Object.keys(import.meta.glob('./components/*.vue')).map(file =>
  file.slice('./'.length, -'.vue'.length),
)

// Browser tests use these functions to open a screen as another screen would.
Object.assign(window, { runtime })

await startApp({
  routes: [
    ...routes,
    ...createRoutes(
      'gallery',
      screen('contents', '组件一览'),
      screen('runtime/stack', '层', pullDownRefresh, hiddenButton(addButton), searchButton),
      screen('runtime/panel', '', bottomPanel),
      ...componentPaths.map(path => screen(path, path.split('/')[1]!)),
    ),
  ],
  /** Loads the component of a screen from the gallery or, if the gallery doesn't have it, from the app. */
  async loadScreen(path) {
    const galleryFile = `${path.replace(/^\/gallery/, '.')}.vue`
    const load = galleryScreens[galleryFile] ?? appScreens[`../src${path}.vue`]
    return load?.()
  },
  startUrl: '/gallery/contents',
})
