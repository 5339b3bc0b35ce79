import type { InspectionItem } from '@/common/api/types/carDetectionManage'

/** The titles of the inspection areas, by the id of the area. */
export const areaTitles: Record<string, string> = {
  1: '骨架检测',
  2: '外观检测',
  3: '内饰检测',
  4: '装置检测',
  5: '漆面检测',
  6: '磨损检测',
  7: '车辆描述',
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
/** The only item of areas 3 and 4 that asks whether everything is in order. The other items ask about damage. */
const overallConditionItemId = '062'

export const getDefectOptions = ({ id }: InspectionItem, area: string) =>
  ['3', '4'].includes(area) && id !== overallConditionItemId ? isDamagedOptions : isNormalOptions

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
const createMarkers = (firstId: number) =>
  bodyPartPositions.map(([left, top], index) => ({
    id: String(firstId + index).padStart(3, '0'),
    left: `${left}%`,
    top: `${top}%`,
  }))
const paintMarkers = createMarkers(65)
const wearMarkers = createMarkers(78)

/** Returns the markers of an area that is inspected on the drawing of the car. Undefined for the other areas. */
export const getMarkers = (area: string) => ({ 5: paintMarkers, 6: wearMarkers })[area]

export const getChosenReasons = ({ detectItemLevel }: InspectionItem) =>
  (detectItemLevel ?? []).filter(({ isCheck }) => Number(isCheck) === 1)

/**
 * Returns the possible reasons of a defect, with only the given one marked as chosen. Without `reasonId` none is
 * chosen.
 */
export const markChosenReason = ({ detectItemLevel }: InspectionItem, reasonId?: unknown) =>
  (detectItemLevel ?? []).map(reason => ({ ...reason, isCheck: Number(reason.id === reasonId) }))
