import type { Component } from 'vue'
import { routes } from './routes'
import { startApp } from './start'

/** Every screen lies at its route's path and is loaded when it first opens. */
const screens = import.meta.glob<Component>(['./{pages,manage*}/**/*.vue', '!./**/components/**'], {
  import: 'default',
})

// Not awaited: while this module waits, no screen that shares code with it could load.
void startApp({ routes, screen: path => screens[`.${path}.vue`], entry: '/pages/home/home' })
