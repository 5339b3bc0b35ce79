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
  /** The record of the vehicle service. */
  id: Id
  /** The file of the video service. */
  videoId: string
  /** Where it plays. */
  videoUrl: string
}

/** Of a car without a video. */
export const createEmptyVideo = (): CarVideo => ({
  id: 0,
  vehicleId: 0,
  videoId: '',
  coverUrl: '',
  videoUrl: '',
})

/** Asks the video service for a place for one more video; gives nothing when it has none. */
export async function createVideoEntry() {
  const id = (await getVideoId()).data?.data
  if (!id) return undefined
  const { groupId, videoAppId, videoSecert: appSecret } = useStore().appConfigInfo
  const video = { carId: id, groupId, videoId: '', coverUrl: '', videoType: 'auction' }
  const body = JSON.stringify(video)
  const signed = (await getVideoEncryption({ appId: videoAppId, appSecret, body })).data
  const { appId = '', time = '', guid = '', sign = '' } = signed ?? {}
  const signature = { appId, time, guid, sign }
  const { data: place } = await createUploadVideo({ ...video, ...signature })
  return place?.uploadAuth && place.uploadAddress ? { id, signature, ...place } : undefined
}

/** Sends a recorded file to the place that was made for it, unless the user leaves. Gives whether it has arrived. */
async function sendVideo(
  { videoId, uploadAuth: auth, uploadAddress: address }: VideoUpload,
  filePath: string,
  left?: AbortSignal,
): Promise<boolean> {
  const stop = () => void host.leaveVideoUpload({ videoId }).catch(logError)
  left?.addEventListener('abort', stop)
  async function send() {
    const { code } = await host.uploadVideo({ auth, address, videoId, filePath })
    if (code < 0) throw new Error('no video')
  }
  const isSent = await retryOnConnectionLoss(send, { signal: left, timeoutMs: loadingTimeoutMs }).then(
    () => true,
    () => false,
  )
  left?.removeEventListener('abort', stop)
  return isSent
}

/**
 * Uploads a recorded file, unless the user leaves. Its place is made only now, since the permission to fill one runs
 * out. Gives the place in which the video has arrived; without one the user has been told why.
 */
export async function uploadVideo(filePath: string, left?: AbortSignal) {
  const endLoading = openLoading('上传中...', { hasTimeout: false })
  try {
    const place = await retryWithTimeout(createVideoEntry, left).catch(failure => {
      if (isErrorResponse(failure)) throw failure
    })
    if (left?.aborted) return undefined
    if (!place) return void toast('无法上传视频')
    const isSent = await sendVideo(place, filePath, left)
    if (left?.aborted) return undefined
    return isSent ? place : void toast('上传失败！')
  } finally {
    endLoading()
  }
}

/** Where a video that has arrived plays; without an address the user has been told so. */
export async function getPlayUrl(place: { videoId: string; signature: VideoSignature }) {
  const { data } = await getPlayInfo({ videoId: place.videoId, ...place.signature })
  const videoUrl = data?.playInfoList?.[0]?.playURL
  if (!videoUrl) toast('上传失败！')
  return videoUrl
}

/** Records a video and uploads it. Gives nothing when there is none; the user has been told why. */
export async function onUploadVideo(left?: AbortSignal): Promise<UploadedVideo | undefined> {
  const { video_local_path: filePath } = await host.toRecordVideo()
  const place = filePath && (await uploadVideo(filePath, left))
  const videoUrl = place && (await getPlayUrl(place))
  return videoUrl ? { coverUrl: '', id: place.id, videoId: place.videoId, videoUrl } : undefined
}
