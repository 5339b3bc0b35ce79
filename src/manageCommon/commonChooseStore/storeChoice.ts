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

/** Some screens receive the chosen store with an event of their own. This table contains these events by route. */
const eventsByOpener: Record<string, keyof AppEvents> = {
  'manageCar/carDetail/carDetail': 'onChangeCarDetailStore',
  'manageClue/clueSaleAdd/clueSaleAdd': 'onChangeClueSaleAddStore',
  'manageCommon/commonDistribute/commonDistribute': 'onChangeCommonDistributeStore',
}

/** Sends the chosen store to the opener with the opener's own event. Does nothing if the opener has none. */
export function emitStoreChoice(page: Page, choice: StoreChoice): void {
  const opener = page.openerChain.at(-1)
  const event = eventsByOpener[opener?.route ?? '']
  // TypeScript can't check a variable event name. All these events carry the chosen store.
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
