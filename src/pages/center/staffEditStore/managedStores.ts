import type { StoreChoice } from '@/manageCommon/commonChooseStore/storeChoice'

interface RegionGroup {
  regionId: StoreChoice['areaID']
  regionName: StoreChoice['areaName']
  regionStores: StoreChoice[]
}

/** Groups stores by region. The regions keep the order in which they first occur. */
export function groupStoresByRegion(stores: StoreChoice[]): RegionGroup[] {
  const groups = new Map<string, RegionGroup>()
  for (const store of stores) {
    const key = String(store.areaID)
    const group = groups.get(key) ?? { regionId: store.areaID, regionName: store.areaName, regionStores: [] }
    group.regionStores.push(store)
    groups.set(key, group)
  }
  return [...groups.values()]
}

/** Returns the items without `removedItem`. If several items have the same id, only the last one is removed. */
export function removeLastMatch<Item>(items: Item[], removedItem: Item, idField: keyof Item): Item[] {
  const removedIndex = items.findLastIndex(item => item[idField] === removedItem[idField])
  return items.filter((_, index) => index !== removedIndex)
}
