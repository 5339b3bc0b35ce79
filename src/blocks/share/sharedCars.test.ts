import { expect, test, vi } from 'vitest'
import { sendHttpRequest } from '@/host/http'
import type { Page } from '@/runtime'
import { getSharedCars } from './sharedCars'

vi.mock('@/host/http', () => ({ sendHttpRequest: vi.fn() }))

test.each([
  ['is shared', [1], 1],
  ['is not shared if the user has deselected it before its data have loaded', [], 0],
])('a selected car %s', async (_, laterSelection, sharedCount) => {
  const text = '{"code":"00000","data":[{"id":1}]}'
  vi.mocked(sendHttpRequest).mockResolvedValue({ status: 200, header: () => null, text })
  let selectedIds = [1]
  const loading = getSharedCars({ isTop: () => true } as Page, () => selectedIds)
  selectedIds = laterSelection
  expect(await loading).toHaveLength(sharedCount)
})
