import { createUploadVideo, getPlayInfo, getVideoEncryption, getVideoId } from '@/common/api/module/carManage'
import { isErrorResponse } from '@/common/api/request'
import type { CarVideo, VideoSignature, VideoUpload } from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import { host } from '@/host'
import { retryOnConnectionLoss, retryWithTimeout, loadingTimeoutMs } from '@/host/retry'
import { openLoading, toast } from '@/runtime'
import { useStore } from '@/store'
import { logError } from './logError'

export interface UploadedVideo {
  coverUrl: string
  /** Id of the video's record on the server. */
  id: Id
  /** Id of the video file on the separate video server. */
  videoId: string
  videoUrl: string
}

/** Returns the video record for a car that has no video. */
export const createEmptyVideo = (): CarVideo => ({
  id: 0,
  vehicleId: 0,
  videoId: '',
  coverUrl: '',
  videoUrl: '',
})

/**
 * Creates an entry for a new video on the video server, with the permission to upload the file. Returns undefined if the
 * server doesn't provide one.
 */
export async function createVideoEntry() {
  const idResponse = await getVideoId()
  const id = idResponse.data?.data
  if (!id) return undefined
  const { groupId } = useStore().appConfigInfo
  const video = { carId: id, groupId, videoId: '', coverUrl: '', videoType: 'auction' }
  const signature = await createSignature(JSON.stringify(video))
  const { data: upload } = await createUploadVideo({ ...video, ...signature })
  if (!upload?.uploadAuth || !upload.uploadAddress) return undefined
  return { id, signature, ...upload }
}

/** Lets the server sign the body of a request. The video server only accepts signed requests. */
async function createSignature(body: string): Promise<VideoSignature> {
  const { videoAppId, videoSecert: appSecret } = useStore().appConfigInfo
  const { data } = await getVideoEncryption({ appId: videoAppId, appSecret, body })
  const { appId = '', time = '', guid = '', sign = '' } = data ?? {}
  return { appId, time, guid, sign }
}

/**
 * Uploads a recorded file to its entry on the video server. Returns whether it succeeded. Stops if the user leaves the
 * screen (`leaveSignal`).
 */
async function uploadFile(
  { videoId, uploadAuth: auth, uploadAddress: address }: VideoUpload,
  filePath: string,
  leaveSignal?: AbortSignal,
): Promise<boolean> {
  const stopUpload = () => void host.leaveVideoUpload({ videoId }).catch(logError)
  /** Uploads the file once. Throws an error if this fails, so that `retryOnConnectionLoss` repeats it. */
  async function upload() {
    const { code } = await host.uploadVideo({ auth, address, videoId, filePath })
    if (code < 0) throw new Error('no video')
  }
  leaveSignal?.addEventListener('abort', stopUpload)
  try {
    await retryOnConnectionLoss(upload, { signal: leaveSignal, timeoutMs: loadingTimeoutMs })
    return true
  } catch {
    return false
  } finally {
    leaveSignal?.removeEventListener('abort', stopUpload)
  }
}

/**
 * Uploads a recorded video and returns its entry on the video server. The entry is created just before the upload,
 * because the permission to upload expires.
 *
 * Returns undefined if the user leaves the screen. Also returns undefined if the upload fails; the user then sees an
 * error message.
 */
export async function uploadVideo(filePath: string, leaveSignal?: AbortSignal) {
  const hideLoading = openLoading('上传中...', { hasTimeout: false })
  try {
    const entry = await retryWithTimeout(createVideoEntry, leaveSignal).catch(error => {
      // The user has already seen the message of an error response. After any other error they see the one below.
      if (isErrorResponse(error)) throw error
    })
    if (leaveSignal?.aborted) return undefined
    if (!entry) {
      toast('无法上传视频')
      return undefined
    }
    const isUploaded = await uploadFile(entry, filePath, leaveSignal)
    if (leaveSignal?.aborted) return undefined
    if (!isUploaded) {
      toast('上传失败！')
      return undefined
    }
    return entry
  } finally {
    hideLoading()
  }
}

/** Returns the URL at which an uploaded video can be played. If there is none, shows an error to the user. */
export async function getPlayUrl(entry: { videoId: string; signature: VideoSignature }) {
  const { data } = await getPlayInfo({ videoId: entry.videoId, ...entry.signature })
  const videoUrl = data?.playInfoList?.[0]?.playURL
  if (!videoUrl) toast('上传失败！')
  return videoUrl
}

/** Lets the user record a video and uploads it. Returns undefined if the user cancels or the upload fails. */
export async function onUploadVideo(leaveSignal?: AbortSignal): Promise<UploadedVideo | undefined> {
  const { video_local_path: filePath } = await host.toRecordVideo()
  const entry = filePath ? await uploadVideo(filePath, leaveSignal) : undefined
  if (!entry) return undefined
  const videoUrl = await getPlayUrl(entry)
  return videoUrl ? { coverUrl: '', id: entry.id, videoId: entry.videoId, videoUrl } : undefined
}
