import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, normalizePath, type Plugin, type Rolldown } from 'vite'
import { standIn } from './standin/plugin.ts'

/** Icons come from AppIcon: the component library's icon font, 30 KB of the first stylesheet, stays out. */
const noIconFont: Plugin = {
  name: 'no-icon-font',
  enforce: 'pre',
  transform: (_, id) => (/vant\/es\/icon\/index\.css/.test(id) ? '' : undefined),
}

const src = normalizePath(fileURLToPath(new URL('./src', import.meta.url)))

/** Whoever writes the native app has the package: what the two say to each other lies in it. */
const messages: Plugin = {
  name: 'messages',
  generateBundle() {
    this.emitFile({
      type: 'asset',
      fileName: 'nativeHost.d.ts',
      source: readFileSync(`${src}/host/types.ts`),
    })
  },
}

/** What the app loads before it shows home: modules that these two import, and so on. */
const firstModules = new Set<string>()
function isFirst(id: string, graph: Rolldown.ChunkingContext): boolean {
  const waiting = firstModules.size ? [] : [`${src}/main.ts`, `${src}/pages/home/home.vue`]
  for (const module of waiting) {
    if (!firstModules.has(module)) waiting.push(...(graph.getModuleInfo(module)?.importedIds ?? []))
    firstModules.add(module)
  }
  return firstModules.has(id)
}

/**
 * One file for the start and one for what many screens share. Left to itself the bundler makes a file of nearly every
 * module: a form would load seventy.
 */
const codeSplitting = {
  groups: [
    {
      name: (id: string, graph: Rolldown.ChunkingContext) => (isFirst(id, graph) ? 'start' : null),
      priority: 2,
    },
    { name: 'shared', test: /\/src\/|\/vant\//, minShareCount: 8, priority: 1 },
  ],
}

export default defineConfig({
  base: './',
  // A build for tests sets STANDIN: it takes no VITE_ setting, and so speaks to the stand-in.
  envPrefix: process.env.STANDIN ? 'STANDIN_' : 'VITE_',
  plugins: [vue(), noIconFont, messages, standIn()],
  resolve: { alias: { '@': src } },
  server: { port: 5180 },
  preview: { port: 5181 },
  build: {
    target: ['chrome111', 'safari16.2'],
    chunkSizeWarningLimit: 1500,
    rolldownOptions: { output: { codeSplitting } },
  },
})
