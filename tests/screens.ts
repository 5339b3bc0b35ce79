import type { Sample, Samples } from './samples'

export interface Screen extends Sample {
  route: string
  /** It stays alive when it is left. */
  isTab: boolean
}

const samples = import.meta.glob<Samples>(['./samples/*.ts', '!./samples/index.ts'], {
  import: 'default',
  eager: true,
})

/** Every screen that is built, by its package, with what it is opened with; a new one is found by its file. */
export const packages = new Map<string, Screen[]>()
for (const file of Object.keys(import.meta.glob('../src/**/*.vue'))) {
  const [, folder = '', path = ''] = /src\/(pages|manage\w+)\/(.*)\.vue$/.exec(file) ?? []
  if (!path || file.includes('components/') || /^(home\/home|login\/login(Form)?)$/.test(path)) continue
  const isTab = /^(message\/message|myTools\/myToolsTabbar)$/.test(path)
  const screen = { route: `${folder}/${path}`, isTab, ...samples[`./samples/${folder}.ts`]?.[path] }
  packages.set(folder, [...(packages.get(folder) ?? []), screen])
}
