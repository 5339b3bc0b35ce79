import type { CostItem, ReconditioningItem } from '@/common/api/types/carManage'

declare module '@/runtime' {
  interface AppEvents {
    /** A car has changed: its details, the lists, the counts of the stock home. */
    onRefreshCarInfo: []
    onCarListRefresh: []
    onChangeCarManageRefresh: []
    /** The views of a list type were edited or sorted anew. */
    onChangeListSort: []
    /** The costs of a car have changed. */
    onCostRefresh: []
    /** A cost for the application that is being written. */
    onChangeCost: [item: CostItem]
    onChangeServicingRecordRefresh: []
    /** The same for a servicing record; an edited item comes with its place in it. */
    onChangeServicingRecordAdd: [item: ReconditioningItem]
    onChangeServicingRecordEdit: [item: ReconditioningItem, index: number]
    /** The transfer papers of a car have changed. */
    onChangeRefreshTranfer: []
    onRefreshAuthentication: []
    /** The labels to choose from are others now. */
    onRefreshAuthenticationTagList: []
  }
  interface ChannelMessages {
    /** The car of whoever opens the cars of the same model. */
    acceptDataFromCarSalesPricing: Record<string, unknown>
  }
}

/** What every change of a car announces. */
export const carEvents = ['onRefreshCarInfo', 'onCarListRefresh', 'onChangeCarManageRefresh'] as const
