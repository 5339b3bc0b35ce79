/*
 * Runs `onUploadVideo` from the recording to the play URL against a simulated phone and server.
 * The setup before each test makes the steps succeed; a test then overrides one of them and checks
 * the returned video, the calls to the phone or the last toast. The phone's results and the list
 * of its calls are kept on the window object.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/common/api/module/carManage'
import { onUploadVideo } from './uploadVideo'

/**
 * Vitest moves `vi.mock` above the other statements, so its factory can only use a variable that
 * is hoisted as well.
 */
const toast = vi.hoisted(() => vi.fn())
vi.mock('@/runtime', async original => ({ ...(await original<object>()), toast }))
vi.mock('@/common/api/module/carManage')
// The phone is online.
vi.stubGlobal('fetch', async () => new Response())

const browser = window as unknown as { hostResults: Record<string, unknown>; hostCalls: { name: string }[] }
const uploads = () => browser.hostCalls.filter(({ name }) => name === 'uploadVideo')
const respond = (data: unknown) => ({ code: '00000', data }) as never

/**
 * Isn't reset between tests, so the test that expects id 1 has to be the first to request one.
 */
let videos = 0
beforeEach(() => {
  vi.clearAllMocks()
  browser.hostCalls.length = 0
  browser.hostResults = { toRecordVideo: { video_local_path: 'file' }, uploadVideo: { code: 0 } }
  // The id is nested twice, because `createVideoEntry` reads it from `data.data`.
  vi.mocked(api.getVideoId).mockImplementation(async () => respond({ data: ++videos }))
  vi.mocked(api.getVideoEncryption).mockResolvedValue(
    respond({ appId: 'a', time: 't', guid: 'g', sign: 's' }),
  )
  vi.mocked(api.createUploadVideo).mockImplementation(async ({ carId }) =>
    respond({ uploadAuth: 'auth', uploadAddress: 'address', videoId: `v${carId}` }),
  )
  vi.mocked(api.getPlayInfo).mockResolvedValue(respond({ playInfoList: [{ playURL: 'play' }] }))
})

test('the entry for a video is created after the recording, because its upload permission expires', async () => {
  let finish = (_: object) => {}
  browser.hostResults.toRecordVideo = new Promise(resolve => (finish = resolve))
  const video = onUploadVideo()
  // Lets pending promise callbacks run, so that an id requested too early would be noticed below.
  await new Promise(resolve => setTimeout(resolve))
  expect(api.getVideoId).not.toHaveBeenCalled()
  finish({ video_local_path: 'file' })
  expect(await video).toEqual({ coverUrl: '', id: 1, videoId: 'v1', videoUrl: 'play' })
  expect(uploads()).toMatchObject([{ options: { auth: 'auth', videoId: 'v1', filePath: 'file' } }])
})

// The last column is the expected toast. It is undefined if the user records nothing, because no
// message appears then.
test.each([
  ['no recording', () => (browser.hostResults.toRecordVideo = {}), undefined],
  [
    'no entry on the video server',
    () => vi.mocked(api.createUploadVideo).mockResolvedValue(respond({})),
    '无法上传视频',
  ],
  ['no response', () => vi.mocked(api.getVideoId).mockRejectedValue(new Error()), '无法上传视频'],
  ['a failed upload', () => (browser.hostResults.uploadVideo = { code: -1 }), '上传失败！'],
  ['no URL to play it', () => vi.mocked(api.getPlayInfo).mockResolvedValue(respond({})), '上传失败！'],
])('onUploadVideo returns nothing and shows an error: %s', async (_, causeFailure, errorText) => {
  causeFailure()
  expect(await onUploadVideo()).toBeUndefined()
  expect(toast.mock.lastCall?.[0]).toBe(errorText)
})
