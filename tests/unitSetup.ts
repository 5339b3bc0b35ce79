import { beforeEach } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { startHost } from '@/host'

beforeEach(async () => {
  localStorage.clear()
  sessionStorage.clear()
  await startHost()
  setActivePinia(createPinia())
})
