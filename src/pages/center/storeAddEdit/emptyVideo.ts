import type { StoreVideo } from '@/common/api/types/system'

/** In the place of a store's video. It is sent with its empty fields, which take the former video away. */
export const noVideo: StoreVideo = {
  businessId: '',
  businessType: 'store',
  coverUrl: '',
  id: '',
  videoId: '',
  videoStatus: '',
  videoUrl: '',
}
