import { SharedSubject } from '@/common/api/types/carManage'

/** The `businessType` of a share: what the user has shared. The app knows only the codes of `SharedSubject`. */
export const ShareType = {
  ...SharedSubject,
  severalCars: 4,
  topic: 5,
  carList: 12,
  poster: 30,
} as const
