import type { InspectionItem } from '@/common/api/types/carDetectionManage'

/** The ids of the areas of an inspection, as the routes pass them. */
export const AreaId = {
  frame: '1',
  exterior: '2',
  interior: '3',
  equipment: '4',
  paint: '5',
  wear: '6',
  description: '7',
} as const

export const areaTitles: Record<string, string> = {
  [AreaId.frame]: '骨架检测',
  [AreaId.exterior]: '外观检测',
  [AreaId.interior]: '内饰检测',
  [AreaId.equipment]: '装置检测',
  [AreaId.paint]: '漆面检测',
  [AreaId.wear]: '磨损检测',
  [AreaId.description]: '车辆描述',
}

/** Options for questions such as "Is it in order?". The value is stored in `isHasDefect`. */
const isNormalOptions = [
  { name: '是', value: 0 },
  { name: '否', value: 1 },
]
/** Options for questions such as "Is it damaged?". The value is stored in `isHasDefect`. */
const isDamagedOptions = [
  { name: '是', value: 1 },
  { name: '否', value: 0 },
]
/**
 * In the areas interior and equipment, only this item asks whether everything is in order. The other items ask about
 * damage.
 */
const overallConditionItemId = '062'

/** Returns the options 是 and 否 of an item. Depending on the question, 是 means "in order" or "damaged". */
export function getDefectOptions({ id }: InspectionItem, areaId: string) {
  const asksAboutDamage = areaId === AreaId.interior || areaId === AreaId.equipment
  return asksAboutDamage && id !== overallConditionItemId ? isDamagedOptions : isNormalOptions
}

/**
 * The positions of the body parts on the drawing of the car, in the order of their ids: percent from the left and
 * from the top.
 */
const bodyPartPositions = [
  [3.5, 47], // front bumper
  [25, 47], // hood
  [20, 88], // left side: front fender, doors, rear fender
  [43, 84],
  [56, 84],
  [74.5, 88],
  [69, 47], // trunk lid
  [93, 47], // rear bumper
  [54.5, 47], // roof
  [74.5, 6], // right side: rear fender, doors, front fender
  [56, 9],
  [43, 9],
  [20, 6],
]

/** Creates one marker for each body part. The ids of the inspection items count up from `firstId`. */
const createMarkers = (firstId: number) =>
  bodyPartPositions.map(([left, top], index) => ({
    id: String(firstId + index).padStart(3, '0'),
    left: `${left}%`,
    top: `${top}%`,
  }))
const paintMarkers = createMarkers(65)
const wearMarkers = createMarkers(78)

/** Returns the markers of an area that is inspected on the drawing of the car. Undefined for the other areas. */
export function getMarkers(areaId: string) {
  if (areaId === AreaId.paint) return paintMarkers
  if (areaId === AreaId.wear) return wearMarkers
  return undefined
}

export const getChosenReasons = ({ detectItemLevel }: InspectionItem) =>
  (detectItemLevel ?? []).filter(({ isCheck }) => Number(isCheck) === 1)

/** Returns the possible reasons of a defect, with one of them marked as chosen. Without `reasonId`, none is marked. */
export const markChosenReason = ({ detectItemLevel }: InspectionItem, reasonId?: unknown) =>
  (detectItemLevel ?? []).map(reason => ({ ...reason, isCheck: Number(reason.id === reasonId) }))
