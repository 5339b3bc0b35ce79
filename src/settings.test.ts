import { expect, test, vi } from 'vitest'
import source from './settings?raw'

test('a build for a real server reads each setting from its own variable and uses nothing of the stand-in back end', async () => {
  const variableNames = source.match(/(?<=variables\.)\w+/g)!
  for (const name of variableNames) vi.stubEnv(name, name)
  vi.resetModules()
  const { settings } = await import('./settings')
  expect(JSON.stringify(settings)).not.toContain('standin')
  expect(variableNames).toHaveLength(new Set(variableNames).size)
})
