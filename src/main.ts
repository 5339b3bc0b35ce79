import type { Component } from 'vue'
import { routes } from './routes'
import { startApp } from './start'

/** The app starts without the list of all screens, a fifth of its first file, and reads it once the first one stands. */
const first = import.meta.glob<Component>('./pages/{home/home,login/login}.vue', { import: 'default' })
const others = async () => (await import('./screens')).screens

async function loadScreen(path: string): Promise<Component | undefined> {
  const file = `.${path}.vue`
  return (first[file] ?? (await others())[file])?.()
}

// Not awaited: while this module waits, no screen that shares code with it could load.
void startApp({ routes, loadScreen, startUrl: '/pages/home/home' }).then(others)
