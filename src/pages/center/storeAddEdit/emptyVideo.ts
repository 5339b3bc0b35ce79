import type { StoreVideo } from '@/common/api/types/system'

/** Sent for a store without a video. Because of the empty fields, the server removes a previous video. */
export const emptyVideo: StoreVideo = {
  businessId: '',
  businessType: 'store',
  coverUrl: '',
  id: '',
  videoId: '',
  videoStatus: '',
  videoUrl: '',
}
