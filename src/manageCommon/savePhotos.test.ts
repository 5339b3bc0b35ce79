/*
 * Runs `savePhotos` against a fake host in which one photo is missing and another fails at first.
 * The recorded album calls are never reset, so the expected paths and counts add up over all
 * attempts.
 */
import { expect, test, vi } from 'vitest'
import { toast } from '@/runtime'
import { savePhotos } from './savePhotos'

const host = vi.hoisted(() => ({ download: vi.fn(), saveToAlbum: vi.fn() }))
vi.mock('@/host', async original => ({ ...(await original<object>()), host }))
vi.mock('@/common/helpers/permissions', () => ({ requestSavePermission: async () => true }))
vi.mock('@/runtime', async original => ({ ...(await original<object>()), toast: vi.fn() }))

test('savePhotos loads one photo at a time, and a second attempt skips the photos that were saved', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  let failingUrls = ['b']
  let isLoading = false
  host.download.mockImplementation(async ({ url }: { url: string }) => {
    // The flag stays set across a timer tick, so a download that starts before the previous one
    // ends is noticed here.
    expect(isLoading).toBe(false)
    isLoading = true
    await new Promise(resolve => setTimeout(resolve))
    isLoading = false
    if (failingUrls.includes(url)) throw new Error('timeout')
    return { status: url === 'gone' ? 404 : 200, path: url }
  })
  const getSavedPaths = () => host.saveToAlbum.mock.calls.map(([{ path }]) => path as string)

  await savePhotos(['gone', 'a', 'b', 'c'])
  // The 404 skips only `gone`, but the error for `b` ends the loop before `c`, so three of four
  // photos count as failed.
  expect(getSavedPaths()).toEqual(['a'])
  expect(toast).toHaveBeenLastCalledWith('3张图片下载失败，请重试')
  failingUrls = []
  await savePhotos(['gone', 'a', 'b', 'c'])
  expect(getSavedPaths()).toEqual(['a', 'b', 'c'])
  expect(toast).toHaveBeenLastCalledWith('1张图片下载失败，请重试')
  // A photo that was saved before is saved again if the user downloads it once more.
  for (const count of [4, 5]) {
    await savePhotos(['a'])
    expect(getSavedPaths()).toHaveLength(count)
    expect(toast).toHaveBeenLastCalledWith('下载成功，前去相册查看！')
  }
})
