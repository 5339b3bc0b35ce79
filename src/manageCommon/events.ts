import type { CarListRow, CarVideo } from '@/common/api/types/carManage'
import type { StockCarFilter } from '@/common/api/types/clueManage'
import type { Id } from '@/common/api/types/common'
import type { StoreInfo } from '@/store'

/** A member of staff as the picker answers it; empty texts when nobody was chosen. */
export type FollowerChoice = StoreInfo & { followerId: Id; follower: string }

/** Cars out of the stock, with their ids in the same order. */
export interface StockCarChoice {
  attentionCarList: CarListRow[]
  attentionCarIdList: Id[]
}

/** A brand, with its series where the picker offers them. */
export interface BrandChoice {
  brandId: Id
  brandName: string
  seriesId?: Id
  seriesName?: string
}

// What the pickers answer. Each answer is for the screen that opened the picker.
declare module '@/runtime' {
  interface AppEvents {
    /** An area of a car's inspection was saved; an open report shows the inspection anew. */
    onRefreshDetection: []
    onRefreshDetectionReport: []
    /** The views of a list type have changed. */
    onRefreshConfigureList: []
    /** The new video of a car that is being put into the online shop; null once it was deleted. */
    onPutOnShelfUploadVideo: [video: CarVideo | null]
    onChangeFollowUp: [choice: FollowerChoice]
    onChangeAppraiser: [choice: StoreInfo & { appraiserId: Id; appraiserName: string }]
    /** The cars that a customer is interested in, and the one that is sold. */
    selectIntendedModel: [choice: StockCarChoice]
    selectDealCarModel: [choice: StockCarChoice]
    /** The filter of the stock cars to choose from. */
    onScreenSelect: [filter: StockCarFilter]
    selectBrand: [choice: BrandChoice]
    selectBrandMultiple: [choices: BrandChoice[]]
  }
}
