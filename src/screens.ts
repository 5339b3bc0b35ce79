import type { Component } from 'vue'

/**
 * All screens of the app. The file of a screen has the path of its route, and is loaded when the screen first opens.
 */
export const screens = import.meta.glob<Component>(['./{pages,manage*}/**/*.vue', '!./**/components/**'], {
  import: 'default',
})
