import type { Sample, Samples } from './samples'

export interface Screen extends Sample {
  route: string
  /** Whether the screen belongs to the tab bar. Such a screen stays loaded when the user leaves it. */
  isTab: boolean
}

const samplesByFile = import.meta.glob<Samples>(['./samples/*.ts', '!./samples/index.ts'], {
  import: 'default',
  eager: true,
})

/**
 * All screens that tests open one after another, by module folder. They are found by their files, so a new screen
 * needs no entry. Home and the sign-in screens are left out, because a test passes them anyway.
 */
export const screensByModule = new Map<string, Screen[]>()

for (const file of Object.keys(import.meta.glob('../src/**/*.vue'))) {
  const [, folder = '', path = ''] = /src\/(pages|manage\w+)\/(.*)\.vue$/.exec(file) ?? []
  const isScreen = path && !file.includes('components/')
  const isHomeOrSignIn = /^(home\/home|login\/login(Form)?)$/.test(path)
  if (!isScreen || isHomeOrSignIn) continue

  const isTab = /^(message\/message|myTools\/myToolsTabbar)$/.test(path)
  const sample = samplesByFile[`./samples/${folder}.ts`]?.[path]
  const otherScreens = screensByModule.get(folder) ?? []
  screensByModule.set(folder, [...otherScreens, { route: `${folder}/${path}`, isTab, ...sample }])
}
