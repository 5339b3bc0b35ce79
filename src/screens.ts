import type { Component } from 'vue'

/** Every screen lies at its route's path and is loaded when it first opens. */
export const screens = import.meta.glob<Component>(['./{pages,manage*}/**/*.vue', '!./**/components/**'], {
  import: 'default',
})
