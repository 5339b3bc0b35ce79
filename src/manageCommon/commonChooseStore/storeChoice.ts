import type { TreeNode } from '@/common/api/types/common'
import { emitToOpener, type AppEvents, type Page } from '@/runtime'
import type { StoreInfo } from '@/store'

/** A chosen region and store; null where nothing is chosen. */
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

/** Screens that hear the choice under a name of their own. */
const answerNames: Record<string, keyof AppEvents> = {
  'manageCar/carDetail/carDetail': 'onChangeCarDetailStore',
  'manageClue/clueSaleAdd/clueSaleAdd': 'onChangeClueSaleAddStore',
  'manageCommon/commonDistribute/commonDistribute': 'onChangeCommonDistributeStore',
}

/** Gives the choice back under the opener's own name for it, if it has one. */
export function answerOpener(page: Page, choice: StoreChoice): void {
  const name = answerNames[page.openerChain.at(-1)?.route ?? '']
  if (name) emitToOpener(page, name as 'onChangeChooseStore', choice)
}

/** The stores of a region as choices. */
export const storesOf = ({ value, label, children }: TreeNode): StoreChoice[] =>
  (children ?? []).map(shop => ({
    areaID: value,
    areaName: label,
    storeID: shop.value,
    storeName: shop.label,
  }))

/** The regions and stores to choose from; the entry for all of them only when the opener offers it. */
export const offered = (tree: TreeNode[], isShowAll: boolean) =>
  isShowAll ? tree : tree.filter(it => it.value)
