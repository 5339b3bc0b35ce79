import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, normalizePath, type Plugin, type Rolldown } from 'vite'
import { standIn } from './standin/plugin.ts'

/**
 * Removes the icon font of the component library, which is 30 KB of the first stylesheet. The app uses `AppIcon`
 * instead.
 */
const noIconFont: Plugin = {
  name: 'no-icon-font',
  enforce: 'pre',
  transform: (_, id) => (/vant\/es\/icon\/index\.css/.test(id) ? '' : undefined),
}

const sourceFolder = normalizePath(fileURLToPath(new URL('./src', import.meta.url)))

/**
 * Adds the types of all commands and events between this app and the native app to the build, because the developers
 * of the native app only get the build.
 */
const nativeHostTypes: Plugin = {
  name: 'native-host-types',
  generateBundle() {
    this.emitFile({
      type: 'asset',
      fileName: 'nativeHost.d.ts',
      source: readFileSync(`${sourceFolder}/host/types.ts`),
    })
  },
}

/**
 * Returns the modules that the app loads before it shows home: `main.ts`, `home.vue` and everything that they import.
 */
function findStartModules(graph: Rolldown.ChunkingContext): Set<string> {
  const modules = new Set([`${sourceFolder}/main.ts`, `${sourceFolder}/pages/home/home.vue`])
  // The loop also visits the modules that it adds.
  for (const module of modules) {
    for (const importedModule of graph.getModuleInfo(module)?.importedIds ?? []) modules.add(importedModule)
  }
  return modules
}

/** Searched once, when the bundler assigns the first module to a file. */
let startModules: Set<string> | undefined

/**
 * Returns "start" for the modules that the app loads before it shows home. The bundler puts them into a file of this
 * name.
 */
function getStartFileName(id: string, graph: Rolldown.ChunkingContext): string | null {
  startModules ??= findStartModules(graph)
  return startModules.has(id) ? 'start' : null
}

/**
 * Puts the modules of the start into one file, and those that many screens share into another. By default the bundler
 * creates a file for nearly every module, and a form would have to load 70 files.
 */
const codeSplitting = {
  groups: [
    { name: getStartFileName, debugName: 'start', priority: 2 },
    { name: 'shared', test: /\/src\/|\/vant\//, minShareCount: 8, priority: 1 },
  ],
}

export default defineConfig({
  base: './',
  // The tests set STANDIN. Their build then ignores all VITE_ variables, so that it always uses the stand-in back
  // end.
  envPrefix: process.env.STANDIN ? 'STANDIN_' : 'VITE_',
  plugins: [vue(), noIconFont, nativeHostTypes, standIn()],
  resolve: { alias: { '@': sourceFolder } },
  server: { port: 5180 },
  preview: { port: 5181 },
  build: {
    target: ['chrome111', 'safari16.2'],
    chunkSizeWarningLimit: 1500,
    rolldownOptions: { output: { codeSplitting } },
  },
})
