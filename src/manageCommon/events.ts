import type { CarOfInterest, CarVideo } from '@/common/api/types/carManage'
import type { StockCarFilter } from '@/common/api/types/clueManage'
import type { Id } from '@/common/api/types/common'
import type { StoreInfo } from '@/store'

/**
 * The staff member that the user has chosen in the picker. The id and the name are empty if the user has removed the
 * choice.
 */
export type FollowerChoice = StoreInfo & { followerId: Id; follower: string }

/** Stock cars that the user has chosen, and their ids in the same order. */
export interface StockCarChoice {
  attentionCarList: CarOfInterest[]
  attentionCarIdList: Id[]
}

/** A brand that the user has chosen, with a series if the picker offers series. */
export interface BrandChoice {
  brandId: Id
  brandName: string
  seriesId?: Id
  seriesName?: string
}

// Pickers send their events only to the screen that has opened them. Refresh events go to all screens.
declare module '@/runtime' {
  interface AppEvents {
    /** The user has inspected a car or one of its areas. An open report reloads. */
    onRefreshDetection: []
    onRefreshDetectionReport: []
    /** The user has added or edited a list view. */
    onRefreshConfigureList: []
    /** The new video of a car that the user publishes in the online shop. Null if the user has deleted the video. */
    onPutOnShelfUploadVideo: [video: CarVideo | null]
    onChangeFollowUp: [choice: FollowerChoice]
    onChangeAppraiser: [choice: StoreInfo & { appraiserId: Id; appraiserName: string }]
    /** The cars that a customer is interested in. */
    selectIntendedModel: [choice: StockCarChoice]
    /** The car that a customer has bought. */
    selectDealCarModel: [choice: StockCarChoice]
    /** The user has filtered the stock cars that the picker offers. */
    onScreenSelect: [filter: StockCarFilter]
    selectBrand: [choice: BrandChoice]
    selectBrandMultiple: [choices: BrandChoice[]]
  }
}
