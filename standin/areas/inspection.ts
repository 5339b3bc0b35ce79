import type {
  InspectionForm,
  InspectionItem,
  InspectionResponse,
} from '@/common/api/types/carDetectionManage'
import { on, ApiError, type ApiCall } from '../api'
import { getCarImagePath } from '../images'
import { cars, type Car } from '../records/cars'
import { getCarPerms, toCarRow } from '../records/carViews'
import { filterPerms } from '../records/institution'
import { tickets, type Ticket } from '../records/tickets'
import { defineRecords, type World } from '../world'

// The items to inspect, by area

const bodyParts =
  '前保险杠 发动机盖 左前翼子板 左前车门 左后车门 左后翼子板 后备箱盖 后保险杠 车顶 右后翼子板 右后车门 右前车门 右前翼子板'
const frame =
  '左A柱 左B柱 左C柱 右A柱 右B柱 右C柱 左前纵梁 右前纵梁 左后纵梁 右后纵梁 左前减震器座 右前减震器座'
const outside =
  '前风挡玻璃 后风挡玻璃 左侧车窗 右侧车窗 左前大灯 右前大灯 左后尾灯 右后尾灯 左外后视镜 右外后视镜'
const inside =
  '方向盘是否磨损 仪表台是否破损 前排座椅是否破损 后排座椅是否破损 车顶内衬是否脏污 车门内饰板是否破损 地毯是否有水渍 安全带是否有更换痕迹'
const devices =
  '发动机是否漏油 变速箱是否漏油 冷却系统是否渗漏 空调是否异常 电动车窗是否异常 仪表是否有故障灯 排气管是否冒蓝烟 底盘是否有异响 发动机启动是否正常'
const toConditionChecks = (parts: string) => parts.replace(/\S+/g, '$&是否完好')

interface InspectionArea {
  name: string
  /** Id of the first item. The ids of the other items count up from it. */
  firstId: number
  /** Names of the items, separated by spaces. */
  items: string
  /** The kinds of defects from which the appraiser chooses one, separated by spaces. */
  defectKinds: string
  /** Whether the appraiser can add photos or a remark to a defect. */
  hasPhotos?: boolean
  hasRemark?: boolean
}
const inspectionAreas: Record<Area, InspectionArea> = {
  1: {
    name: '骨架',
    firstId: 1,
    items: toConditionChecks(frame),
    defectKinds: '变形 切割 焊接 锈蚀',
    hasPhotos: true,
  },
  2: {
    name: '外观',
    firstId: 13,
    items: toConditionChecks(outside),
    defectKinds: '破损 裂纹 更换过',
    hasPhotos: true,
  },
  3: { name: '内饰', firstId: 23, items: inside, defectKinds: '轻微 明显 严重' },
  4: { name: '装置', firstId: 54, items: devices, defectKinds: '需观察 需维修 需更换', hasRemark: true },
  5: {
    name: '漆面',
    firstId: 65,
    items: bodyParts,
    defectKinds: '喷漆 补漆 色差 钣金',
    hasPhotos: true,
    hasRemark: true,
  },
  6: { name: '磨损', firstId: 78, items: bodyParts, defectKinds: '划痕 凹陷 掉漆 锈蚀', hasPhotos: true },
  7: { name: '车辆描述', firstId: 91, items: '车辆描述', defectKinds: '', hasRemark: true },
}
/** The number of an inspection area. The last area contains only a description of the car. */
type Area = 1 | 2 | 3 | 4 | 5 | 6 | 7
const allAreas = Object.keys(inspectionAreas).map(Number) as Area[]
const frameArea = 1
const wearArea = 6
const descriptionArea = 7
/** The areas whose defects decide on the letter of a grade: frame and devices. */
const technicalAreas: Area[] = [1, 4]
/** The areas whose defects everyone can see: outside, inside, paint and wear. */
const visibleAreas: Area[] = [2, 3, 5, 6]

/** Creates the items of an area that has not been inspected yet. All of them are without defects. */
function createItems(area: Area): InspectionItem[] {
  const { firstId, items, defectKinds, hasPhotos, hasRemark } = inspectionAreas[area]
  const kindNames = defectKinds.split(' ').filter(Boolean)
  return items.split(' ').map((name, index) => ({
    id: String(firstId + index).padStart(3, '0'),
    name,
    isHasDefect: 0,
    detectItemLevel: kindNames.map((kindName, kindIndex) => ({
      id: kindIndex + 1,
      name: kindName,
      isCheck: 0,
    })),
    defectRemark: '',
    hasRemark: hasRemark ? 1 : 0,
    defectPicConfig: hasPhotos ? { max: 9 } : null,
    defectPic: null,
  }))
}

/** Creates the items of an inspected sample car. The first items of the area have a defect, the others have none. */
const createItemsWithDefects = (area: Area, defectCount = 0): InspectionItem[] =>
  createItems(area).map((item, index) => {
    if (index >= defectCount) return item
    // The first kind of defect is selected.
    const detectItemLevel = item.detectItemLevel?.map((kind, kindIndex) => ({
      ...kind,
      isCheck: kindIndex === 0 ? 1 : 0,
    }))
    const defectPic = [{ id: Number(item.id), url: getCarImagePath('sedan', '#c8ccd0', 'left_side') }]
    return { ...item, isHasDefect: 1, detectItemLevel, defectPic }
  })

// Inspections of cars and tickets

type SubjectType = 'vehicle' | 'ticket'
/** The inspected items, by area. Areas that have not been inspected yet are missing. */
type Inspection = Partial<Record<Area, InspectionItem[]>>
/** All inspections. The key "vehicle-1" is the inspection of car 1, and "ticket-1" that of ticket 1. */
const inspections = defineRecords(() => new Map<string, Inspection>())

/**
 * Returns the car or ticket that is inspected. Only tickets have the field `inspected`, so callers use this field to
 * distinguish the two.
 */
function getSubject(world: World, type: SubjectType, id: unknown) {
  const records = type === 'vehicle' ? world.get(cars) : world.get(tickets)
  const subject = records.find(it => it.id === Number(id))
  if (!subject) throw new ApiError('A0400', type === 'vehicle' ? '车辆不存在' : '工单不存在')
  return subject
}

/** The grade of a car whose inspection isn't complete. */
const notInspected = 'W'

/** Creates the inspection of a sample car or ticket. The number of defects fits the grade of the car. */
function createInspection(subject: Car | Ticket): Inspection {
  const isTicket = 'inspected' in subject
  const grade = isTicket ? '' : subject.evaluateDetectResultCode
  const isInspected = isTicket ? subject.inspected.length > 0 : grade !== notInspected
  if (!isInspected) return {}
  // One defect of the frame gives a car the grade B, and three give it the grade C.
  const frameDefectCount = { B: 1, C: 3 }[grade]
  const wearDefectCount = (subject.id % 3) * 3
  const defectCounts: Partial<Record<Area, number>> = {
    [frameArea]: frameDefectCount,
    [wearArea]: wearDefectCount,
  }
  return Object.fromEntries(allAreas.map(area => [area, createItemsWithDefects(area, defectCounts[area])]))
}

/** Returns the inspection of a car or ticket. Creates it when it is needed for the first time. */
function getInspection(world: World, type: SubjectType, id: unknown): Inspection {
  const subject = getSubject(world, type, id)
  const key = `${type}-${subject.id}`
  const existing = world.get(inspections).get(key)
  if (existing) return existing
  const inspection = createInspection(subject)
  world.get(inspections).set(key, inspection)
  return inspection
}

/**
 * Returns the numbers of the inspected areas, for example "1,2,5". A complete inspection has the areas "1,2,3,4,5,6,7".
 */
export const getInspectedAreas = (world: World, type: SubjectType, id: unknown): string =>
  Object.keys(getInspection(world, type, id)).join()

const countDefects = (items: InspectionItem[] = []) => items.filter(it => it.isHasDefect).length

/** The letters with which a grade begins. They describe accidents and technical defects. */
const accidentTexts = { A: '正常车况', B: '轻微事故', C: '一般事故或核心动力总成有轻微隐患' }
/** Returns the letter of a grade. `defectCount` is the number of defects of the frame and the devices. */
function getAccidentGrade(defectCount: number): keyof typeof accidentTexts {
  if (defectCount > 2) return 'C'
  return defectCount ? 'B' : 'A'
}

/** What follows after the letter "A" or "B" of a grade. It describes the look of the car. */
const lookTexts = { '++': '外观内饰准新', '+': '外观内饰一般', '': '外观内饰较差' }
/**
 * Returns the second part of a grade: "++" is the best and "" the worst. `defectCount` is the number of visible
 * defects.
 */
function getLookGrade(defectCount: number): keyof typeof lookTexts {
  if (defectCount > 4) return ''
  return defectCount ? '+' : '++'
}

/** Returns the grade of a car, from "A++" to "C", or null until all areas are inspected. */
function getGrade(world: World, type: SubjectType, id: unknown) {
  const inspection = getInspection(world, type, id)
  if (allAreas.some(area => !inspection[area])) return null
  const countDefectsIn = (areas: Area[]) => countDefects(areas.flatMap(area => inspection[area]!))
  const visibleDefectCount = countDefectsIn(visibleAreas)
  const score = Math.max(0, 100 - 5 * visibleDefectCount)
  const letter = getAccidentGrade(countDefectsIn(technicalAreas))
  // The look of a car with the letter "C" isn't graded.
  if (letter === 'C') return { letter, level: letter, result: accidentTexts[letter], score }
  const look = getLookGrade(visibleDefectCount)
  return { letter, level: `${letter}${look}`, result: `${accidentTexts[letter]}，${lookTexts[look]}`, score }
}

/** Saves the inspected items of an area. Also updates the result in the record of the car or ticket. */
function saveArea(world: World, type: SubjectType, id: unknown, area: Area, items: InspectionItem[]): void {
  getInspection(world, type, id)[area] = items
  const subject = getSubject(world, type, id)
  // Only tickets have the field `inspected`. A car has the letter of its grade instead.
  if ('inspected' in subject) {
    subject.inspected = getInspectedAreas(world, type, id).split(',')
  } else {
    subject.evaluateDetectResultCode = getGrade(world, type, id)?.letter ?? notInspected
  }
}

/** Returns the name of the inspected car. */
function getCarName(world: World, type: SubjectType, id: unknown): string {
  const subject = getSubject(world, type, id)
  // Only tickets have the field `inspected`, so this subject is a stock car.
  if (!('inspected' in subject)) return toCarRow(world, subject).name ?? ''
  const { brandName, seriesName, modelName } = subject.form
  return [brandName, seriesName, modelName].filter(Boolean).join(' ')
}

/**
 * Returns the result of an area: how many of its items have a defect. The last area has a description of the car
 * instead.
 */
function toAreaResult(area: Area, items: InspectionItem[]) {
  const title = inspectionAreas[area].name
  if (area === descriptionArea) return { areaId: area, title, content: items[0]?.defectRemark }
  const defectCount = countDefects(items)
  return {
    areaId: area,
    title,
    contentList: [
      { label: '正常', value: String(items.length - defectCount) },
      { label: '异常', value: String(defectCount) },
    ],
  }
}

/** Returns the result of an inspection, or null until all areas are inspected. */
function getResult(world: World, type: SubjectType, id: unknown): InspectionResponse | null {
  const grade = getGrade(world, type, id)
  if (!grade) return null
  const inspection = getInspection(world, type, id)
  return {
    vehicleName: getCarName(world, type, id),
    evaluateDetectLRevel: grade.level,
    evaluateDetectResult: grade.result,
    exteriorInteriorScore: grade.score,
    vehicleEvaluateRevel: grade.level,
    detectDetail: allAreas.map(area => toAreaResult(area, inspection[area]!)),
  }
}

for (const type of ['vehicle', 'ticket'] as const) {
  const service = `erp-manage-${type}/evaluateDetect`
  on.get(`${service}/getDetectStatus/{id}`, ({ world, params }) => {
    const inspection = getInspection(world, type, params.id)
    return allAreas.map(id => ({ id, name: inspectionAreas[id].name, isDetect: Number(!!inspection[id]) }))
  })
  on.get(`${service}/getDetectItem/{id}/{areaId}`, ({ world, params }) => {
    const area = Number(params.areaId) as Area
    const existingItems = getInspection(world, type, params.id)[area]
    if (existingItems) return existingItems
    return inspectionAreas[area] ? createItems(area) : []
  })
  on.post(`${service}/saveDetect`, ({ world, params }) => {
    const { areaId, vehicleId, ticketId, detectItem } = params as InspectionForm
    const area = Number(areaId) as Area
    if (!inspectionAreas[area]) throw new ApiError('A0400', '检测区域不存在')
    saveArea(world, type, type === 'vehicle' ? vehicleId : ticketId, area, detectItem)
  })
  /** Marks all areas that have not been inspected yet as free of defects. */
  on.put(`${service}/oneKey/{id}`, ({ world, params }) => {
    const inspection = getInspection(world, type, params.id)
    for (const area of allAreas) {
      saveArea(world, type, params.id, area, inspection[area] ?? createItems(area))
    }
  })
  on.get(`${service}/getResult/{id}`, ({ world, params }) => getResult(world, type, params.id))
}

on.get('erp-manage-vehicle/vehicle/getOnlyPerms/{id}', call =>
  getCarPerms(call, getSubject(call.world, 'vehicle', call.params.id) as never),
)
on.get('erp-manage-ticket/v1/tickets/getOnlyPerms/{id}', ({ world, userId }) =>
  filterPerms(world, userId, ['ticket:detect']),
)

/** Returns the defects of an area as text, with one line for each defect. */
function formatDefects(area: Area, items: InspectionItem[]): string[] {
  const itemsWithDefect = items.filter(it => it.isHasDefect)
  if (!itemsWithDefect.length) return ['无异常']
  return itemsWithDefect.map(item => {
    // The description of the car is shown without the name of its item.
    const name = area === descriptionArea ? '' : item.name
    const kind = item.detectItemLevel?.find(it => it.isCheck)?.name
    return [name, kind, item.defectRemark].filter(Boolean).join('：')
  })
}

/** The inspection report as text, which is shown in place of the external web page. */
on.get(
  'page/assessmentreport',
  ({ world, params }: ApiCall) => {
    const type = params.type === 'ticket' ? 'ticket' : 'vehicle'
    const result = getResult(world, type, params.id)
    if (!result) return '检测尚未完成'
    const inspection = getInspection(world, type, params.id)
    const reportedAreas = allAreas.filter(area => !params.areaid || area === Number(params.areaid))
    const areaTexts = reportedAreas.flatMap(area => [
      '',
      inspectionAreas[area].name,
      ...formatDefects(area, inspection[area]!),
    ])
    const { vehicleName, evaluateDetectLRevel, evaluateDetectResult } = result
    return [vehicleName, `${evaluateDetectLRevel} ${evaluateDetectResult}`, ...areaTexts].join('\n')
  },
  { open: true },
)
