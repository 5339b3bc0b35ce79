import type { CarVideo, VideoPlay, VideoSignature, VideoUpload } from '@/common/api/types/carManage'
import { on, ApiError } from '../api'
import { uploadedImages } from '../images'
import { cars } from '../records/cars'

// The vehicle service stores which video a car has. The video service stores the files.

const vehicles = 'erp-manage-vehicle/CarVideo'
const service = 'video/api'
const toPlayUrl = (videoId: string) => `/standin/picture/upload/${videoId}.mp4`

on.get(`${vehicles}/getVideoId`, ({ world }) => ({ data: world.nextId() }))

/** Returns the signature without which the video service rejects an upload. */
on.post(`${vehicles}/getVideoEncryption`, ({ world, params }): VideoSignature => ({
  appId: params.appId,
  time: String(Date.now()),
  guid: `guid-${world.nextId()}`,
  sign: 'standin',
}))

on.post(`${service}/File/CreateUploadVideo`, ({ world, headers }): VideoUpload => {
  if (!headers.sign) throw new ApiError('A0400', '签名错误')
  return { uploadAuth: 'standin', uploadAddress: '/standin/video/upload', videoId: `video-${world.nextId()}` }
})

/** Receives the video file. The phone sends the file directly to this address, without the token of the user. */
on.post(
  'video/upload',
  ({ world, params, files: [file] }) => {
    if (!file || !params.videoId) throw new ApiError('A0400', '请选择视频')
    world.get(uploadedImages).set(`${params.videoId}.mp4`, file)
  },
  { open: true },
)

on.post(`${service}/File/GetPlayInfo`, ({ world, params: { videoId } }) => ({
  playInfoList: world.get(uploadedImages).has(`${videoId}.mp4`) ? [{ playURL: toPlayUrl(videoId) }] : [],
}))

/** Returns the authorization to play a video. In the stand-in, this is just the URL of the video. */
on.post(`${service}/File/GetVideoPlayAuth`, ({ world, params: { videoId } }): VideoPlay => {
  const coverURL = world.get(cars).find(car => car.form.video.videoId === videoId)?.form.video.coverUrl
  return { playAuth: toPlayUrl(videoId), subTitlesUrl: '', videoMeta: { coverURL, videoId } }
})

on.post(`${service}/Notify/GetSubTitleLanguage`, () => [
  { languageCode: 'zh-cn', languageName: '普通话' },
  { languageCode: 'zh-yue', languageName: '粤语' },
])
on.post(`${service}/Notify/UpdateVideoSubTitles`, () => {})

on.post(`${vehicles}/save`, ({ world, params }) => {
  const { businessId, ...video } = params as CarVideo & { businessId: string }
  const car = world.get(cars).find(it => it.id === Number(businessId))
  if (!car) throw new ApiError('A0400', '车辆不存在')
  const coverUrl = video.coverUrl || car.form.carImgList[0]?.url || ''
  car.form.video = { ...video, coverUrl, vehicleId: car.id }
})
on.put(`${vehicles}/delete`, ({ world, params }) => {
  const car = world.get(cars).find(it => it.form.video.videoId === params.videoId)
  if (car) car.form.video = { id: 0, vehicleId: 0, videoId: '', coverUrl: '', videoUrl: '' }
})
