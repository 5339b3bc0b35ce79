import type {
  InspectionForm,
  InspectionItem,
  InspectionResponse,
} from '@/common/api/types/carDetectionManage'
import { on, ApiError, type ApiCall } from '../api'
import { getCarImagePath } from '../pictures'
import { cars } from '../records/cars'
import { getCarPerms, toCarRow } from '../records/carViews'
import { filterPerms } from '../records/institution'
import { tickets } from '../records/tickets'
import { defineRecords, type World } from '../world'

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

/**
 * The areas of an inspection: number of the first item, names of all items, kinds of defects, and what the user can
 * add to a defect.
 */
const inspectionAreas = {
  1: {
    name: '骨架',
    first: 1,
    items: toConditionChecks(frame),
    reasons: '变形 切割 焊接 锈蚀',
    needs: 'photo',
  },
  2: {
    name: '外观',
    first: 13,
    items: toConditionChecks(outside),
    reasons: '破损 裂纹 更换过',
    needs: 'photo',
  },
  3: { name: '内饰', first: 23, items: inside, reasons: '轻微 明显 严重', needs: '' },
  4: { name: '装置', first: 54, items: devices, reasons: '需观察 需维修 需更换', needs: 'remark' },
  5: { name: '漆面', first: 65, items: bodyParts, reasons: '喷漆 补漆 色差 钣金', needs: 'remark photo' },
  6: { name: '磨损', first: 78, items: bodyParts, reasons: '划痕 凹陷 掉漆 锈蚀', needs: 'photo' },
  7: { name: '车辆描述', first: 91, items: '车辆描述', reasons: '', needs: 'remark' },
}
type Area = keyof typeof inspectionAreas

const createItems = (area: Area): InspectionItem[] => {
  const { first, items, reasons, needs } = inspectionAreas[area]
  return items.split(' ').map((name, index) => ({
    id: String(first + index).padStart(3, '0'),
    name,
    isHasDefect: 0,
    detectItemLevel: reasons
      .split(' ')
      .filter(Boolean)
      .map((name, index) => ({ id: index + 1, name, isCheck: 0 })),
    defectRemark: '',
    hasRemark: Number(needs.includes('remark')),
    defectPicConfig: needs.includes('photo') ? { max: 9 } : null,
    defectPic: null,
  }))
}

/** The items of an area, of which the first `count` ones have a defect. */
const createItemsWithDefects = (area: Area, count = 0): InspectionItem[] =>
  createItems(area).map((item, index) => {
    if (index >= count) return item
    const detectItemLevel = item.detectItemLevel?.map((it, index) => ({ ...it, isCheck: index ? 0 : 1 }))
    const defectPic = [{ id: Number(item.id), url: getCarImagePath('sedan', '#c8ccd0', 'left_side') }]
    return { ...item, isHasDefect: 1, detectItemLevel, defectPic }
  })

type SubjectType = 'vehicle' | 'ticket'
/** The items of all inspected areas, by car or ticket, for example "vehicle-1". */
const inspections = defineRecords(() => new Map<string, Partial<Record<Area, InspectionItem[]>>>())

function getSubject(world: World, type: SubjectType, id: unknown) {
  const records = type === 'vehicle' ? world.get(cars) : world.get(tickets)
  const subject = records.find(it => it.id === Number(id))
  if (!subject) throw new ApiError('A0400', type === 'vehicle' ? '车辆不存在' : '工单不存在')
  return subject
}

function getInspection(world: World, type: SubjectType, id: unknown) {
  const subject = getSubject(world, type, id)
  const key = `${type}-${subject.id}`
  const existing = world.get(inspections).get(key)
  if (existing) return existing
  const isInspected =
    'inspected' in subject ? subject.inspected.length : subject.evaluateDetectResultCode !== 'W'
  const finishedAreas = isInspected ? allAreas : []
  // The grade of a car determines how many serious defects it has. Scratches are added to some.
  const seriousDefects = 'inspected' in subject ? 0 : { B: 1, C: 3 }[subject.evaluateDetectResultCode]
  const defects: Partial<Record<Area, number>> = { 1: seriousDefects, 6: (subject.id % 3) * 3 }
  const inspection = Object.fromEntries(
    finishedAreas.map(area => [area, createItemsWithDefects(area, defects[area])]),
  )
  world.get(inspections).set(key, inspection)
  return inspection
}

const allAreas = Object.keys(inspectionAreas).map(Number) as Area[]

/** The numbers of the inspected areas. The inspection of a car or ticket is complete with "1,2,3,4,5,6,7". */
export const getInspectedAreas = (world: World, type: SubjectType, id: unknown): string =>
  Object.keys(getInspection(world, type, id)).join()

/** The texts of a grade: the letter describes accidents, the signs after it the look of the car. */
const accidentTexts = { A: '正常车况', B: '轻微事故', C: '一般事故或核心动力总成有轻微隐患' }
const lookTexts = { '++': '外观内饰准新', '+': '外观内饰一般', '': '外观内饰较差' }

/** The grade of a car, from "A++" to "C". Returns null until all areas are inspected. */
function getGrade(world: World, type: SubjectType, id: unknown) {
  const inspection = getInspection(world, type, id)
  if (allAreas.some(area => !inspection[area])) return null
  const countDefects = (...areas: Area[]) =>
    areas.flatMap(area => inspection[area]!.filter(it => it.isHasDefect)).length
  const seriousDefects = countDefects(1, 4)
  const letter = seriousDefects > 2 ? 'C' : seriousDefects ? 'B' : 'A'
  const visibleDefects = countDefects(2, 3, 5, 6)
  const look = letter === 'C' ? '' : visibleDefects > 4 ? '' : visibleDefects ? '+' : '++'
  const result = letter === 'C' ? accidentTexts.C : `${accidentTexts[letter]}，${lookTexts[look]}`
  return { letter, level: `${letter}${look}`, result, score: Math.max(0, 100 - 5 * visibleDefects) }
}

/** Saves the items of an area, and the new result in the record of the car or ticket. */
function saveArea(world: World, type: SubjectType, id: unknown, area: Area, items: InspectionItem[]): void {
  getInspection(world, type, id)[area] = items
  const subject = getSubject(world, type, id)
  if ('inspected' in subject) subject.inspected = getInspectedAreas(world, type, id).split(',')
  else subject.evaluateDetectResultCode = getGrade(world, type, id)?.letter ?? 'W'
}

function getCarName(world: World, type: SubjectType, id: unknown): string {
  const subject = getSubject(world, type, id)
  if (!('inspected' in subject)) return toCarRow(world, subject).name ?? ''
  const { brandName, seriesName, modelName } = subject.form
  return [brandName, seriesName, modelName].filter(Boolean).join(' ')
}

function getResult(world: World, type: SubjectType, id: unknown): InspectionResponse | null {
  const grade = getGrade(world, type, id)
  if (!grade) return null
  const inspection = getInspection(world, type, id)
  const countDefects = (area: Area) => inspection[area]!.filter(it => it.isHasDefect).length
  return {
    vehicleName: getCarName(world, type, id),
    evaluateDetectLRevel: grade.level,
    evaluateDetectResult: grade.result,
    exteriorInteriorScore: grade.score,
    vehicleEvaluateRevel: grade.level,
    detectDetail: allAreas.map(area => ({
      areaId: area,
      title: inspectionAreas[area].name,
      ...(area === 7
        ? { content: inspection[7]![0]?.defectRemark }
        : {
            contentList: [
              { label: '正常', value: String(inspection[area]!.length - countDefects(area)) },
              { label: '异常', value: String(countDefects(area)) },
            ],
          }),
    })),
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
    return getInspection(world, type, params.id)[area] ?? (inspectionAreas[area] ? createItems(area) : [])
  })
  on.post(`${service}/saveDetect`, ({ world, params }) => {
    const { areaId, vehicleId, ticketId, detectItem } = params as InspectionForm
    const area = Number(areaId) as Area
    if (!inspectionAreas[area]) throw new ApiError('A0400', '检测区域不存在')
    saveArea(world, type, type === 'vehicle' ? vehicleId : ticketId, area, detectItem)
  })
  on.put(`${service}/oneKey/{id}`, ({ world, params }) => {
    const inspection = getInspection(world, type, params.id)
    for (const area of allAreas) saveArea(world, type, params.id, area, inspection[area] ?? createItems(area))
  })
  on.get(`${service}/getResult/{id}`, ({ world, params }) => getResult(world, type, params.id))
}

on.get('erp-manage-vehicle/vehicle/getOnlyPerms/{id}', call =>
  getCarPerms(call, getSubject(call.world, 'vehicle', call.params.id) as never),
)
on.get('erp-manage-ticket/v1/tickets/getOnlyPerms/{id}', ({ world, userId }) =>
  filterPerms(world, userId, ['ticket:detect']),
)

/** The inspection report as text, which is shown in place of the external web page. */
on.get(
  'page/assessmentreport',
  ({ world, params }: ApiCall) => {
    const type = params.type === 'ticket' ? 'ticket' : 'vehicle'
    const result = getResult(world, type, params.id)
    if (!result) return '检测尚未完成'
    const inspection = getInspection(world, type, params.id)
    const reportedAreas = allAreas.filter(area => !params.areaid || area === Number(params.areaid))
    const findings = reportedAreas.map(area => {
      const defects = inspection[area]!.filter(it => it.isHasDefect).map(item => {
        const reason = item.detectItemLevel?.find(it => it.isCheck)?.name
        return [area < 7 && item.name, reason, item.defectRemark].filter(Boolean).join('：')
      })
      return ['', inspectionAreas[area].name, ...(defects.length ? defects : ['无异常'])].join('\n')
    })
    const { vehicleName, evaluateDetectLRevel, evaluateDetectResult } = result
    return [vehicleName, `${evaluateDetectLRevel} ${evaluateDetectResult}`, ...findings].join('\n')
  },
  { open: true },
)
