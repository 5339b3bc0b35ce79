import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/common/api/module/carManage'
import { onUploadVideo } from './uploadVideo'

const toast = vi.hoisted(() => vi.fn())
vi.mock('@/runtime', async original => ({ ...(await original<object>()), toast }))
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

test('the place for a video is made once it is recorded: the permission to fill one runs out', async () => {
  let finish = (_: object) => {}
  browser.hostAnswers.toRecordVideo = new Promise(resolve => (finish = resolve))
  const video = onUploadVideo()
  await new Promise(resolve => setTimeout(resolve))
  expect(api.getVideoId).not.toHaveBeenCalled()
  finish({ video_local_path: 'file' })
  expect(await video).toEqual({ coverUrl: '', id: 1, videoId: 'v1', videoUrl: 'play' })
  expect(uploads()).toMatchObject([{ options: { auth: 'auth', videoId: 'v1', filePath: 'file' } }])
})

test.each([
  ['no recording', () => (browser.hostAnswers.toRecordVideo = {}), undefined],
  ['no place', () => vi.mocked(api.createUploadVideo).mockResolvedValue(answer({})), '无法上传视频'],
  ['no answer', () => vi.mocked(api.getVideoId).mockRejectedValue(new Error()), '无法上传视频'],
  ['a failed transfer', () => (browser.hostAnswers.uploadVideo = { code: -1 }), '上传失败！'],
  ['no play address', () => vi.mocked(api.getPlayInfo).mockResolvedValue(answer({})), '上传失败！'],
])('%s gives no video and says so', async (_, spoil, text) => {
  spoil()
  expect(await onUploadVideo()).toBeUndefined()
  expect(toast.mock.lastCall?.[0]).toBe(text)
})
