import type { Component } from 'vue'
import { routes } from './routes'
import { startApp } from './start'

/**
 * The two screens with which the app can start. The list of all other screens is loaded after the start, because it
 * would take up a fifth of the first file.
 */
const firstScreens = import.meta.glob<Component>('./pages/{home/home,login/login}.vue', { import: 'default' })
const loadOtherScreens = async () => (await import('./screens')).screens

/** Loads the component of a screen. Returns undefined if there is no screen with this path. */
async function loadScreen(path: string): Promise<Component | undefined> {
  const file = `.${path}.vue`
  const importScreen = firstScreens[file] ?? (await loadOtherScreens())[file]
  return importScreen?.()
}

// Don't await this: a screen that imports code from this file can only load after this file has run to its end.
void startApp({ routes, loadScreen, startUrl: '/pages/home/home' }).then(loadOtherScreens)
