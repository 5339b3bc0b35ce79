import type { TreeNode } from '@/common/api/types/common'
import { emitToOpener, type AppEvents, type Page } from '@/runtime'
import type { StoreInfo } from '@/store'

/** The region and store that the user has chosen. Fields are null if the user has chosen none. */
export type StoreChoice = { [field in keyof StoreInfo]?: StoreInfo[field] | null }

declare module '@/runtime' {
  interface AppEvents {
    onChangeChooseStore: [choice: StoreChoice]
    onChangeClueSaleAddStore: [choice: StoreChoice]
    onChangeCommonDistributeStore: [choice: StoreChoice]
    onSelectStoreMultiple: [choices: StoreChoice[]]
  }
  interface ChannelMessages {
    onChangeChooseStore: StoreChoice
    acceptDataStoreList: StoreChoice[]
  }
}

/** The events of screens that don't use `onChangeChooseStore`, by the route of the screen. */
const eventsByOpener: Record<string, keyof AppEvents> = {
  'manageCar/carDetail/carDetail': 'onChangeCarDetailStore',
  'manageClue/clueSaleAdd/clueSaleAdd': 'onChangeClueSaleAddStore',
  'manageCommon/commonDistribute/commonDistribute': 'onChangeCommonDistributeStore',
}

/** Sends the choice to the opener if the opener has its own event for it, and does nothing otherwise. */
export function emitStoreChoice(page: Page, choice: StoreChoice): void {
  const opener = page.openerChain.at(-1)
  const event = eventsByOpener[opener?.route ?? '']
  if (event) emitToOpener(page, event as 'onChangeChooseStore', choice)
}

/** Converts the stores of a region to choices. */
export const toStoreChoices = ({ value, label, children }: TreeNode): StoreChoice[] =>
  (children ?? []).map(store => ({
    areaID: value,
    areaName: label,
    storeID: store.value,
    storeName: store.label,
  }))

/** Returns the regions with their stores. Contains the entry "全部" only if `isShowAll` is true. */
export const getAvailableRegions = (tree: TreeNode[], isShowAll: boolean) =>
  isShowAll ? tree : tree.filter(region => region.value)
