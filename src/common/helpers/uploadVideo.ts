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
  const id = (await getVideoId()).data?.data
  if (!id) return undefined
  const { groupId, videoAppId, videoSecert: appSecret } = useStore().appConfigInfo
  const video = { carId: id, groupId, videoId: '', coverUrl: '', videoType: 'auction' }
  const body = JSON.stringify(video)
  const signatureData = (await getVideoEncryption({ appId: videoAppId, appSecret, body })).data
  const { appId = '', time = '', guid = '', sign = '' } = signatureData ?? {}
  const signature = { appId, time, guid, sign }
  const { data: upload } = await createUploadVideo({ ...video, ...signature })
  return upload?.uploadAuth && upload.uploadAddress ? { id, signature, ...upload } : undefined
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
  leaveSignal?.addEventListener('abort', stopUpload)
  async function upload() {
    const { code } = await host.uploadVideo({ auth, address, videoId, filePath })
    if (code < 0) throw new Error('no video')
  }
  const isUploaded = await retryOnConnectionLoss(upload, {
    signal: leaveSignal,
    timeoutMs: loadingTimeoutMs,
  }).then(
    () => true,
    () => false,
  )
  leaveSignal?.removeEventListener('abort', stopUpload)
  return isUploaded
}

/**
 * Uploads a recorded video. Returns its entry on the video server. Returns undefined if the upload fails, which the user
 * sees, or if the user leaves the screen. The entry is created just before the upload, because its permission expires.
 */
export async function uploadVideo(filePath: string, leaveSignal?: AbortSignal) {
  const hideLoading = openLoading('上传中...', { hasTimeout: false })
  try {
    const entry = await retryWithTimeout(createVideoEntry, leaveSignal).catch(error => {
      if (isErrorResponse(error)) throw error
    })
    if (leaveSignal?.aborted) return undefined
    if (!entry) return void toast('无法上传视频')
    const isUploaded = await uploadFile(entry, filePath, leaveSignal)
    if (leaveSignal?.aborted) return undefined
    return isUploaded ? entry : void toast('上传失败！')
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
  const entry = filePath && (await uploadVideo(filePath, leaveSignal))
  const videoUrl = entry && (await getPlayUrl(entry))
  return videoUrl ? { coverUrl: '', id: entry.id, videoId: entry.videoId, videoUrl } : undefined
}
