import type { CostItem, GuidePriceCar, ReconditioningItem } from '@/common/api/types/carManage'

declare module '@/runtime' {
  interface AppEvents {
    /** A car has changed. Its detail screen reloads. */
    onRefreshCarInfo: []
    /** A car has changed. The lists of cars reload. */
    onCarListRefresh: []
    /** A car has changed. The module home of the stock reloads its numbers. */
    onChangeCarManageRefresh: []
    /** The user has edited or sorted the views of a configurable list. */
    onChangeListSort: []
    /** The costs of a car have changed. */
    onCostRefresh: []
    /** The user has entered a cost. The open cost form adds it to its list. */
    onChangeCost: [item: CostItem]
    /** The reconditioning record of a car has changed. */
    onChangeServicingRecordRefresh: []
    /** The user has entered a reconditioning item. The open record adds it to its list. */
    onChangeServicingRecordAdd: [item: ReconditioningItem]
    /** The user has edited an item of the open reconditioning record. `index` is its position in the record. */
    onChangeServicingRecordEdit: [item: ReconditioningItem, index: number]
    /** The transfer record of a car has changed. */
    onChangeRefreshTranfer: []
    /** The certification of a car has changed. */
    onRefreshAuthentication: []
    /** The tags that the user can give to a car have changed. */
    onRefreshAuthenticationTagList: []
  }
  interface ChannelMessages {
    /** The car whose same-model cars the opened screen shows. */
    acceptDataFromCarSalesPricing: GuidePriceCar
  }
}

/** The events that are emitted after every change of a car. */
export const carEvents = ['onRefreshCarInfo', 'onCarListRefresh', 'onChangeCarManageRefresh'] as const
