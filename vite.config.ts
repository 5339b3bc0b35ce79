import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vite'
import { standIn } from './standin/plugin.ts'

/** Icons come from AppIcon: the component library's icon font, 30 KB of the first stylesheet, stays out. */
const noIconFont: Plugin = {
  name: 'no-icon-font',
  enforce: 'pre',
  transform: (_, id) => (/vant\/es\/icon\/index\.css/.test(id) ? '' : undefined),
}

export default defineConfig({
  base: './',
  plugins: [vue(), noIconFont, standIn()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  server: { port: 5180 },
  preview: { port: 5181 },
  build: { target: ['chrome111', 'safari16.2'], chunkSizeWarningLimit: 1500 },
})
