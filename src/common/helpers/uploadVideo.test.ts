import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/common/api/module/carManage'
import { initVideoConfig, onDeleteVideo, onUploadVideo } from './uploadVideo'

const runtime = vi.hoisted(() => ({ toast: vi.fn(), modal: vi.fn() }))
vi.mock('@/runtime', async original => ({ ...(await original<object>()), ...runtime }))
vi.mock('@/common/api/module/carManage')
// The line carries.
vi.stubGlobal('fetch', async () => new Response())

const browser = window as unknown as { hostAnswers: Record<string, unknown>; hostCalls: { name: string }[] }
const uploads = () => browser.hostCalls.filter(({ name }) => name === 'uploadVideo')
const answer = (data: unknown) => ({ code: '00000', data }) as never

let videos = 0
beforeEach(() => {
  vi.clearAllMocks()
  browser.hostCalls.length = 0
  browser.hostAnswers = { toRecordVideo: { video_local_path: 'file' }, uploadVideo: { code: 0 } }
  vi.mocked(api.getVideoId).mockImplementation(async () => answer({ data: ++videos }))
  vi.mocked(api.getVideoEncryption).mockResolvedValue(answer({ appId: 'a', time: 't', guid: 'g', sign: 's' }))
  vi.mocked(api.createUploadVideo).mockImplementation(async ({ carId }) =>
    answer({ uploadAuth: 'auth', uploadAddress: 'address', videoId: `v${carId}` }),
  )
  vi.mocked(api.getPlayInfo).mockResolvedValue(answer({ playInfoList: [{ playURL: 'play' }] }))
})

test('a recording waits for its preparation and keeps to it when another form opens', async () => {
  initVideoConfig()
  const first = onUploadVideo()
  initVideoConfig()
  expect(await first).toEqual({ coverUrl: '', id: 1, videoId: 'v1', videoUrl: 'play' })
  expect(uploads()).toMatchObject([{ options: { auth: 'auth', videoId: 'v1', filePath: 'file' } }])
  expect(await onUploadVideo()).toMatchObject({ id: 2, videoId: 'v2' })
})

test('a preparation that failed while the user recorded is made anew', async () => {
  vi.mocked(api.getVideoId).mockRejectedValueOnce(new Error('no answer'))
  initVideoConfig()
  expect(await onUploadVideo()).toMatchObject({ videoUrl: 'play' })
})

test.each([
  ['no recording', () => (browser.hostAnswers.toRecordVideo = {}), undefined],
  ['no preparation', () => vi.mocked(api.createUploadVideo).mockRejectedValue({}), '无法上传视频'],
  ['a failed transfer', () => (browser.hostAnswers.uploadVideo = { code: -1 }), '上传失败！'],
  ['no play address', () => vi.mocked(api.getPlayInfo).mockResolvedValue(answer({})), '上传失败！'],
])('%s gives no video and says so', async (_, spoil, text) => {
  spoil()
  initVideoConfig()
  expect(await onUploadVideo()).toBeUndefined()
  expect(runtime.toast.mock.lastCall?.[0]).toBe(text)
})

test('a form never records over the video of the form before', async () => {
  initVideoConfig()
  initVideoConfig({ videoUrl: 'old' })
  expect(await onUploadVideo()).toBeUndefined()
  expect(uploads()).toEqual([])
})

test('a stored video is deleted at the service, a fresh one is only forgotten', async () => {
  const video = { id: 9, videoId: 'v9' }
  initVideoConfig({ videoUrl: 'old' })
  expect(await onDeleteVideo(video)).toBe(false)
  runtime.modal.mockResolvedValue(true)
  expect(await onDeleteVideo(video)).toBe(true)
  expect(api.deleteCarVideo).toHaveBeenCalledExactlyOnceWith(video)
  await onUploadVideo()
  await onDeleteVideo(video)
  expect(api.deleteCarVideo).toHaveBeenCalledOnce()
})
