import type { StoreChoice } from '@/manageCommon/commonChooseStore/storeChoice'

interface RegionGroup {
  regionId: StoreChoice['areaID']
  regionName: StoreChoice['areaName']
  children: StoreChoice[]
}

/** The stores under their regions, in the order in which each region first occurs. */
export function storesByRegion(stores: StoreChoice[]): RegionGroup[] {
  const groups = new Map<string, RegionGroup>()
  for (const store of stores) {
    const key = String(store.areaID)
    const group = groups.get(key) ?? { regionId: store.areaID, regionName: store.areaName, children: [] }
    group.children.push(store)
    groups.set(key, group)
  }
  return [...groups.values()]
}

/** Of several entries with the same id the last one goes. */
export function without<Place>(places: Place[], place: Place, id: keyof Place): Place[] {
  const at = places.findLastIndex(it => it[id] === place[id])
  return places.filter((_, index) => index !== at)
}
