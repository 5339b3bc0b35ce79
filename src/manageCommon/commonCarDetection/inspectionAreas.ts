import type { InspectionItem } from '@/common/api/types/carDetectionManage'

/** The areas of an inspection by their number. */
export const areaTitles: Record<string, string> = {
  1: '骨架检测',
  2: '外观检测',
  3: '内饰检测',
  4: '装置检测',
  5: '漆面检测',
  6: '磨损检测',
  7: '车辆描述',
}

// What an answer makes of `isHasDefect`: "Is it sound?" and "Is it damaged?"
const range = [
  { name: '是', value: 0 },
  { name: '否', value: 1 },
]
const rangeSecond = [
  { name: '是', value: 1 },
  { name: '否', value: 0 },
]
/** The one question of areas 3 and 4 that asks whether all is well. */
const soundItem = '062'

export const answersTo = ({ id }: InspectionItem, area: string) =>
  ['3', '4'].includes(area) && id !== soundItem ? rangeSecond : range

/** The parts of the body on the drawing, in percent from its left and its top, in the order of their codes. */
const bodyParts = [
  [3.5, 47], // front bumper
  [25, 47], // bonnet
  [20, 88], // left side: front wing, doors, rear wing
  [43, 84],
  [56, 84],
  [74.5, 88],
  [69, 47], // boot lid
  [93, 47], // rear bumper
  [54.5, 47], // roof
  [74.5, 6], // right side: rear wing, doors, front wing
  [56, 9],
  [43, 9],
  [20, 6],
]
const spotsFrom = (firstCode: number) =>
  bodyParts.map(([left, top], at) => ({
    id: String(firstCode + at).padStart(3, '0'),
    left: `${left}%`,
    top: `${top}%`,
  }))
const paintList = spotsFrom(65)
const abrasionList = spotsFrom(78)

/** Areas that are answered on the drawing of the car. */
export const spotsOf = (area: string) => ({ 5: paintList, 6: abrasionList })[area]

export const reasonsOf = ({ detectItemLevel }: InspectionItem) =>
  (detectItemLevel ?? []).filter(({ isCheck }) => Number(isCheck) === 1)

/** The reasons of an item with this one chosen, or none. */
export const withReason = ({ detectItemLevel }: InspectionItem, chosen?: unknown) =>
  (detectItemLevel ?? []).map(reason => ({ ...reason, isCheck: Number(reason.id === chosen) }))
