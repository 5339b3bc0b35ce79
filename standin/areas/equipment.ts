import type { ConfigItem } from '@/common/api/types/carDetectionManage'
import { getConfiguration } from '../records/models'

/** Returns all equipment that is possible for a car model. Items that the car has are marked with `isCheck`. */
export function getModelEquipment(modelId: unknown, selectedItems: ConfigItem[]) {
  const selectedIds = new Set(selectedItems.map(it => it.modelConfigItemId))
  /** Adds the field `isCheck`, which shows whether the car has this item. */
  const markSelected = (item: ConfigItem) => ({
    ...item,
    isCheck: selectedIds.has(item.modelConfigItemId) ? 1 : 0,
  })
  return getConfiguration(modelId).map(group => ({
    ...group,
    configTypeList: group.configTypeList.map(type => ({
      ...type,
      configItemList: type.configItemList.map(markSelected),
    })),
  }))
}
