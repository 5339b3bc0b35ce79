import type { CarListRow } from '@/common/api/types/carManage'
import type { Id, StoreInfo } from '@/store'

/** A member of staff as the picker answers it; empty texts when nobody was chosen. */
export type FollowerChoice = StoreInfo & { followerId: Id; follower: string }

/** Cars out of the stock, with their ids in the same order. */
export interface StockCarChoice {
  attentionCarList: CarListRow[]
  attentionCarIdList: Id[]
}

// What the pickers answer. Each answer is for the screen that opened the picker.
declare module '@/runtime' {
  interface AppEvents {
    onChangeFollowUp: [choice: FollowerChoice]
    onChangeAppraiser: [choice: StoreInfo & { appraiserId: Id; appraiserName: string }]
    /** The cars that a customer is interested in, and the one that is sold. */
    selectIntendedModel: [choice: StockCarChoice]
    selectDealCarModel: [choice: StockCarChoice]
  }
}
