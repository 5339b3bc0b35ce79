import type { ApprovalStatus, ApprovalType } from '@/common/api/types/approvalManage'
import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import type { LogRow } from '@/common/api/types/common'
import { ApiError, type ApiCall } from '../api'
import { defineRecords, type RecordKind, type World } from '../world'
import { cars } from './cars'
import type { FollowedUpRecord } from './followedUpRecords'
import { purchaseLeads, saleLeads } from './leads'
import { createLogEntry, getNickname, now, today } from './log'
import { sendMessage } from './messages'
import { purchaseOrders, saleOrders, getOrderTotal } from './orders'
import { getManagedStores, positions, staff } from './institution'
import { tickets } from './tickets'
import { returnBoughtCar, returnSoldCar } from './trade'

/**
 * All that somebody asks for and somebody else decides: orders, prices, returns, and leads and work orders to be given
 * up. An application goes to the next higher position (store, region, group), a dear one to the position above it too.
 * What it is about follows each decision. The latest stand first.
 */
export interface Approval {
  id: number
  /** The number that users read. */
  code: string
  type: ApprovalType
  /** The order, lead or work order; the application for a price; of a purchase return the car. */
  businessId: number
  status: ApprovalStatus
  applyUserId: number
  applyTime: string
  applyRemark: string
  /** In their order: the first without a `status` is the present one, and those after a refusal stay without. */
  steps: ApprovalStep[]
  /** What a return was asked for with. */
  returned?: PurchaseReturnForm
}

export interface ApprovalStep {
  title: string
  /** Who may decide: this position, in the stores that it manages. */
  positionId: number
  /** 2 approved, 3 refused, and by whom. */
  status?: 2 | 3
  userId?: number
  time?: string
  remark?: string
}

/** The kinds, with the codes of the push messages that tell of an application, its approval and its refusal. */
export const approvalKinds: Record<ApprovalType, { title: string; news: [number, number, number] }> = {
  '01': { title: '采购审批', news: [600, 601, 602] },
  '02': { title: '销售定价审批', news: [610, 611, 612] },
  '03': { title: '销售审批', news: [620, 621, 622] },
  '04': { title: '采购退车审批', news: [624, 625, 626] },
  '05': { title: '销售退车审批', news: [711, 712, 713] },
  '06': { title: '采购线索战败审批', news: [715, 716, 717] },
  '07': { title: '评估工单战败审批', news: [718, 719, 720] },
  '08': { title: '销售线索战败审批', news: [721, 722, 723] },
}

// What an approval is about

interface Subject {
  storeId: unknown
  /** What it costs, in 元. */
  amount?: unknown
  logs: LogRow[]
  follow(call: ApiCall, status: ApprovalStatus): void
}

const recordOf = <Row extends { id: number }>(world: World, kind: RecordKind<Row[]>, id: number) =>
  world.get(kind).find(it => it.id === id)

/** The car whose price is asked for, with the application. */
export function findPricing(world: World, id: unknown) {
  for (const car of world.get(cars)) {
    const pricing = car.pricings.find(it => it.id === Number(id))
    if (pricing) return { car, pricing }
  }
}

const subjects: Record<ApprovalType, (world: World, id: number) => Subject | undefined> = {
  '01'(world, id) {
    const order = recordOf(world, purchaseOrders, id)
    const follow = (_: ApiCall, status: ApprovalStatus) => void (order!.approval = status)
    return (
      order && { storeId: order.form.storeId, amount: order.form.purchasePrice, logs: order.logs, follow }
    )
  },
  '02'(world, id) {
    const { car, pricing } = findPricing(world, id) ?? {}
    return (
      car && {
        storeId: car.form.storeId,
        amount: pricing!.suggestedSellingPrice,
        logs: car.logs,
        follow(call, status) {
          pricing!.status = ([0, 1, -1] as const)[status - 1]!
          if (status > 1) Object.assign(pricing!, { operator: getNickname(call), operateTime: now() })
        },
      }
    )
  },
  '03'(world, id) {
    const order = recordOf(world, saleOrders, id)
    const follow = (_: ApiCall, status: ApprovalStatus) => void (order!.approval = status)
    return order && { storeId: order.form.storeId, amount: getOrderTotal(order), logs: order.logs, follow }
  },
  '04'(world, id) {
    const car = recordOf(world, cars, id)
    const order = world.get(purchaseOrders).find(it => it.carId === id)
    return (
      car && {
        storeId: car.form.storeId,
        logs: (order ?? car).logs,
        follow: (_, status) => status === 2 && returnBoughtCar(world, car),
      }
    )
  },
  '05'(world, id) {
    const order = recordOf(world, saleOrders, id)
    return (
      order && {
        storeId: order.form.storeId,
        logs: order.logs,
        follow: (_, status) => status === 2 && returnSoldCar(world, order),
      }
    )
  },
  '06': (world, id) => toGiveUp(recordOf(world, purchaseLeads, id)),
  '07': (world, id) => toGiveUp(recordOf(world, tickets, id)),
  '08': (world, id) => toGiveUp(recordOf(world, saleLeads, id)),
}

const toGiveUp = (record?: FollowedUpRecord<{ storeId?: unknown }>): Subject | undefined =>
  record && {
    storeId: record.form.storeId,
    logs: record.logs,
    follow: (_, status) => void (record.status = ([2, 4, 1] as const)[status - 1]!),
  }

const subjectOf = (world: World, { type, businessId }: Pick<Approval, 'type' | 'businessId'>) =>
  subjects[type](world, businessId)

// Who decides

/** From this price on, in 元, one position more decides. */
const dear = 200_000
const stepTitles = ['集团审批', '大区审批', '门店审批']

const isAdministrator = (world: World, userId: number) =>
  !!world
    .get(staff)
    .find(it => it.id === userId)
    ?.roleIds.includes(1)

/** An administrator asks nobody. */
export const needsApproval = ({ world, userId }: ApiCall) => !isAdministrator(world, userId)

/** The positions count down to 1, the head of the group; from 4 on they work in a store. */
function stepsFor(world: World, applyUserId: number, amount: unknown): ApprovalStep[] {
  const own = isAdministrator(world, applyUserId)
    ? 2
    : (world.get(staff).find(it => it.id === applyUserId)?.positionId ?? 4)
  const first = Math.max(1, Math.min(own, 4) - 1)
  const last = Number(amount || 0) >= dear ? Math.max(1, first - 1) : first
  return (last < first ? [first, last] : [first]).map(positionId => ({
    title: stepTitles[positionId - 1]!,
    positionId,
  }))
}

/** The step that waits for a decision. */
export const getCurrentStep = ({ status, steps }: Approval) =>
  status === 1 ? steps.find(it => !it.status) : undefined

/** Who may decide a step of an approval, administrators aside. */
export function getDeciders(world: World, approval: Approval, { positionId }: ApprovalStep) {
  const storeId = Number(subjectOf(world, approval)?.storeId)
  return world
    .get(staff)
    .filter(
      it =>
        it.positionId === positionId &&
        it.status === 1 &&
        getManagedStores(world, it.id).some(({ id }) => id === storeId),
    )
}

/** Whether it waits for this user. */
export function canDecide({ world, userId }: ApiCall, approval: Approval): boolean {
  const step = getCurrentStep(approval)
  if (!step || !subjectOf(world, approval)) return false
  return isAdministrator(world, userId) || getDeciders(world, approval, step).some(it => it.id === userId)
}

/** What waits for this user: on home, in the to-dos and in the approval centre. */
export const getPendingApprovals = (call: ApiCall) =>
  call.world.get(approvals).filter(it => canDecide(call, it))

export const positionName = (world: World, positionId: number) =>
  world.get(positions).find(it => it.id === positionId)?.name

// The store

export const approvals = defineRecords((world): Approval[] => {
  const counts: Partial<Record<ApprovalType, number>> = {}
  /** Ids are 101, 102, … of kind "01", 201 of "02". The administrator has made the decisions of the first start. */
  function asked(
    [type, businessId]: [ApprovalType, number],
    status: ApprovalStatus,
    applyUserId: number,
    applyTime: string,
    applyRemark: string,
    returned?: PurchaseReturnForm,
  ): Approval {
    const steps = stepsFor(world, applyUserId, subjects[type](world, businessId)?.amount)
    const decided = status === 1 ? steps.slice(0, -1) : status === 2 ? steps : steps.slice(0, 1)
    for (const step of decided) {
      const remark = status === 3 ? '价格偏高，请与客户再谈。' : '同意'
      Object.assign(step, { status: status === 3 ? 3 : 2, userId: 1, time: applyTime, remark })
    }
    const number = (counts[type] = (counts[type] ?? 0) + 1)
    const id = Number(type) * 100 + number
    return {
      id,
      code: `SP${10000 + id}`,
      type,
      businessId,
      status,
      applyUserId,
      applyTime,
      applyRemark,
      steps,
      returned,
    }
  }
  const idOf = (nickname: string) => world.get(staff).find(it => it.nickname === nickname)?.id ?? 1

  /** One car each that its seller and its buyer are to take and give back. */
  const returns = [
    { type: '04', businessId: 3, vehicleId: 3 },
    { type: '05', businessId: 2, vehicleId: Number(recordOf(world, saleOrders, 2)?.form.vehicleId) },
  ] as const
  const reason = '实际里程与登记不符，双方协商退车。'
  const ofReturns = returns.map(({ type, businessId, vehicleId }) =>
    asked([type, businessId], 1, 5, now(), reason, {
      ...{ vehicleId, applyer: '沈国强', vehicleProblemID: '2', vehicleProblems: '里程不符', reason },
      ...{ remark: '', defaulting: 2, paymentAmount: 80000, defaultingAmount: 2000, returnDate: today() },
    }),
  )

  const orders = [
    ...world.get(purchaseOrders).map(order => ({ type: '01' as const, order })),
    ...world.get(saleOrders).map(order => ({ type: '03' as const, order })),
  ]
  const ofOrders = orders.flatMap(({ type, order: { id, approval, creator, createTime } }) =>
    approval ? [asked([type, id], approval, idOf(creator), createTime, '价格已谈妥，请审批。')] : [],
  )
  // Later ones have ids from 1001 on.
  const firstPrices = world.get(cars).flatMap(it => it.pricings.filter(({ id }) => id <= 1000))
  const ofPrices = firstPrices.map(({ id, status, applyUser, applyTime }) =>
    asked(['02', id], status === 0 ? 1 : status === 1 ? 2 : 3, idOf(applyUser), applyTime, '按市场行情定价'),
  )

  const followed = [
    ...world.get(purchaseLeads).map(record => ({ type: '06' as const, record })),
    ...world.get(tickets).map(record => ({ type: '07' as const, record })),
    ...world.get(saleLeads).map(record => ({ type: '08' as const, record })),
  ]
  const ofDefeats = followed.flatMap(({ type, record: { id, status, creator, followUps } }) => {
    const [last] = followUps
    if (!last || (status !== 2 && status !== 4)) return []
    return [asked([type, id], status === 2 ? 1 : 2, idOf(creator), last.createTime, last.content)]
  })
  return [...ofReturns, ...ofOrders, ...ofPrices, ...ofDefeats].toSorted((a, b) =>
    b.applyTime.localeCompare(a.applyTime),
  )
})

export const approvalStatusNames = ['审批中', '已通过', '已驳回']

/** Without those whose lead or work order was removed. */
export const getExistingApprovals = (world: World) => world.get(approvals).filter(it => subjectOf(world, it))

export const findApprovals = (world: World, type: ApprovalType, businessId: unknown) =>
  world.get(approvals).filter(it => it.type === type && it.businessId === Number(businessId))

export function getApproval({ world }: Pick<ApiCall, 'world'>, id: unknown): Approval {
  const approval = world.get(approvals).find(it => it.id === Number(id))
  if (!approval) throw new ApiError('A0400', '审批不存在')
  return approval
}

// Asking and deciding

/** Hands something in. It is decided at once if an administrator asks. */
export function submitApproval(
  call: ApiCall,
  type: ApprovalType,
  business: unknown,
  applyRemark: string,
  returned?: PurchaseReturnForm,
): Approval {
  const { world, userId } = call
  const businessId = Number(business)
  const subject = subjects[type](world, businessId)
  if (!subject) throw new ApiError('A0400', '记录不存在')
  if (findApprovals(world, type, businessId).some(it => it.status === 1)) {
    throw new ApiError('A0400', '审批中，请勿重复申请')
  }
  const id = world.nextId()
  const approval: Approval = {
    ...{ id, code: `SP${10000 + id}`, type, businessId, status: 1, applyRemark, returned },
    ...{ applyUserId: userId, applyTime: now() },
    steps: stepsFor(world, userId, subject.amount),
  }
  world.get(approvals).unshift(approval)
  if (needsApproval(call)) settle(call, approval)
  else decideApproval(call, approval, true, '')
  return approval
}

/** Decides the present step. Approved, it goes on to the next one, if there is any. */
export function decideApproval(call: ApiCall, approval: Approval, isApproved: boolean, remark = ''): void {
  const step = getCurrentStep(approval)
  if (!step) throw new ApiError('A0400', '该审批已处理')
  if (!canDecide(call, approval)) throw new ApiError('A0301', '您没有该审批的操作权限')
  Object.assign(step, { status: isApproved ? 2 : 3, userId: call.userId, time: now(), remark })
  if (isApproved && approval.steps.some(it => !it.status)) return
  approval.status = isApproved ? 2 : 3
  settle(call, approval)
}

/** The subject follows, and everybody hears of it. */
function settle(call: ApiCall, approval: Approval): void {
  const { type, status, id, code } = approval
  const { title, news } = approvalKinds[type]
  const subject = subjectOf(call.world, approval)!
  subject.follow(call, status)
  const state = approvalStatusNames[status - 1]!
  subject.logs.unshift(createLogEntry(call, `${title}${state}`))
  sendMessage(call.world, {
    ...{ pushMessageClass: 6, fb: news[status - 1]!, pid: id, title },
    ...{ shortMessage: `审批编号：${code}`, longMessage: `${title}${state}`, operator: getNickname(call) },
  })
}
