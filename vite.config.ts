import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vite'
import { standIn } from './standin/plugin.ts'

/** The component library's icon font names an address outside of the package as a fallback; it is never needed. */
const ownFontsOnly: Plugin = {
  name: 'own-fonts-only',
  enforce: 'pre',
  transform: (code, id) =>
    /vant.*\.css/.test(id) ? code.replace(/,\s*url\(\/\/[^)]*\)\s*format\([^)]*\)/g, '') : undefined,
}

export default defineConfig({
  base: './',
  plugins: [vue(), ownFontsOnly, standIn()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  server: { port: 5180, host: true },
  preview: { port: 5181 },
  build: { target: ['chrome111', 'safari16.2'], chunkSizeWarningLimit: 1500 },
})
