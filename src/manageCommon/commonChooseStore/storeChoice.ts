import { computed, reactive, ref } from 'vue'
import { answer, livingStack, toast, usePage, type AppEvents } from '@/runtime'
import { useStore, type Id, type StoreInfo, type TreeNode } from '@/store'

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

/** The regions and stores to choose from; the entry for all of them only when the opener offers it. */
export const offered = (tree: TreeNode[], isShowAll: boolean) =>
  isShowAll ? tree : tree.filter(it => it.value)

export const regionOf = (regions: TreeNode[], store: Id | null | undefined) =>
  regions.find(region => store && region.children?.some(it => String(it.value) === String(store)))

/**
 * One region or store to be chosen. Without "nocache" it becomes the current scope of the whole app; with it,
 * only the opener hears of it.
 */
export function useStoreChoice(regions: () => TreeNode[]) {
  const page = usePage()
  const store = useStore()
  const { type, isShowAll, storeId, storeRequired } = page.query
  const plain = type !== 'nocache'
  const areaList = computed(() => offered(regions(), isShowAll === 'true'))
  const choice = reactive<StoreChoice>({ areaID: null, areaName: '', storeID: null, storeName: '' })
  /** Undefined until a region is highlighted: null stands for all regions. */
  const regionId = ref<Id | null>()

  function chooseRegion(region: TreeNode | undefined): void {
    regionId.value = region?.value
    Object.assign(choice, { areaID: region?.value, areaName: region?.label, storeID: null, storeName: '' })
  }

  function chooseStore(shop: TreeNode): void {
    Object.assign(choice, { storeID: shop.value, storeName: shop.label })
  }

  /** Marks the store chosen before: that of the scope, or the one that the opener names. */
  function preselect(): void {
    const { areaID, areaName, storeID } = store.storeInfo
    const region = regionOf(areaList.value, plain ? storeID : storeId)
    if (region) {
      chooseRegion(region)
      chooseStore(region.children!.find(it => String(it.value) === String(plain ? storeID : storeId))!)
    } else if (plain) {
      chooseRegion({ value: areaID || null, label: areaName ?? '' })
    }
  }

  /** Makes the choice the scope of the app. */
  function commit(): void {
    const { areaID, areaName, storeID, storeName } = choice
    const scope = {
      areaID: areaID || '',
      areaName: areaName || '',
      storeID: storeID || '',
      storeName: storeName || '',
    }
    store.mutationsStore(scope)
    void page.back()
  }

  function isMissing(required = !!storeRequired): boolean {
    if (required && !choice.storeID) toast('请选择门店')
    return required && !choice.storeID
  }

  /** Gives the choice back under the opener's own name for it, if it has one. */
  function answerOpener(): boolean {
    const stack = livingStack()
    const name = answerNames[stack[stack.indexOf(page) - 1]?.route ?? '']
    if (name) answer(page, name as 'onChangeChooseStore', { ...choice })
    return !!name
  }

  return {
    page,
    plain,
    areaList,
    choice,
    regionId,
    chooseRegion,
    chooseStore,
    preselect,
    commit,
    isMissing,
    answerOpener,
  }
}
