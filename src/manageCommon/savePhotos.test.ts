import { expect, test, vi } from 'vitest'
import { toast } from '@/runtime'
import { savePhotos } from './savePhotos'

const host = vi.hoisted(() => ({ download: vi.fn(), saveToAlbum: vi.fn() }))
vi.mock('@/host', async original => ({ ...(await original<object>()), host }))
vi.mock('@/common/helpers/permissions', () => ({ requestSavePermission: async () => true }))
vi.mock('@/runtime', async original => ({ ...(await original<object>()), toast: vi.fn() }))

test('photos come one after the other, and a second try for the same ones goes on where the first ended', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  let line = ['b']
  let isLoading = false
  host.download.mockImplementation(async ({ url }: { url: string }) => {
    expect(isLoading).toBe(false)
    isLoading = true
    await new Promise(resolve => setTimeout(resolve))
    isLoading = false
    if (line.includes(url)) throw new Error('timeout')
    return { status: url === 'gone' ? 404 : 200, path: url }
  })
  const saved = () => host.saveToAlbum.mock.calls.map(([{ path }]) => path as string)

  await savePhotos(['gone', 'a', 'b', 'c'])
  expect(saved()).toEqual(['a'])
  expect(toast).toHaveBeenLastCalledWith('3张图片下载失败，请重试')
  line = []
  await savePhotos(['gone', 'a', 'b', 'c'])
  expect(saved()).toEqual(['a', 'b', 'c'])
  expect(toast).toHaveBeenLastCalledWith('1张图片下载失败，请重试')
  // Whoever wants one again, this time alone, gets it again.
  for (const count of [4, 5]) {
    await savePhotos(['a'])
    expect(saved()).toHaveLength(count)
    expect(toast).toHaveBeenLastCalledWith('下载成功，前去相册查看！')
  }
})
