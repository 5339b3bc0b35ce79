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
 * A request of a staff member that a manager must decide: an order, a sale price, a return, or the defeat of a lead or
 * ticket. The manager of the store, the region or the institution decides, depending on the position of the staff
 * member. A high amount needs two decisions.
 */
export interface Approval {
  id: number
  /** The number that is shown to users. */
  code: string
  type: ApprovalType
  /** Id of the order, lead, ticket or pricing. For a purchase return, it is the id of the car. */
  businessId: number
  status: ApprovalStatus
  applyUserId: number
  applyTime: string
  applyRemark: string
  /**
   * The necessary decisions, in their order. The first step without a `status` is the current one. After a rejection,
   * the following steps never get a status.
   */
  steps: ApprovalStep[]
  /** The form of a return. Not set for other approvals. */
  returned?: PurchaseReturnForm
}

export interface ApprovalStep {
  title: string
  /** Staff members with this position can decide for the stores that they manage. */
  positionId: number
  /** The decision: 2 is approved, 3 is rejected. The following fields contain who has decided, when and why. */
  status?: 2 | 3
  userId?: number
  time?: string
  remark?: string
}

/**
 * The title of each type, and the codes of the messages that are sent when an approval is requested, approved or
 * rejected.
 */
export const approvalKinds: Record<ApprovalType, { title: string; messageCodes: [number, number, number] }> =
  {
    '01': { title: '采购审批', messageCodes: [600, 601, 602] },
    '02': { title: '销售定价审批', messageCodes: [610, 611, 612] },
    '03': { title: '销售审批', messageCodes: [620, 621, 622] },
    '04': { title: '采购退车审批', messageCodes: [624, 625, 626] },
    '05': { title: '销售退车审批', messageCodes: [711, 712, 713] },
    '06': { title: '采购线索战败审批', messageCodes: [715, 716, 717] },
    '07': { title: '评估工单战败审批', messageCodes: [718, 719, 720] },
    '08': { title: '销售线索战败审批', messageCodes: [721, 722, 723] },
  }

// The records that need an approval

/** The record that an approval is about, for example an order. */
interface Subject {
  storeId: unknown
  /** Price in 元. A high price needs two decisions. */
  amount?: unknown
  logs: LogRow[]
  /** Changes the record after the approval has been requested or decided. */
  applyStatus(call: ApiCall, status: ApprovalStatus): void
}

const findRecord = <Row extends { id: number }>(world: World, kind: RecordKind<Row[]>, id: number) =>
  world.get(kind).find(it => it.id === id)

/** Finds a pricing and its car. The id is that of the pricing. */
export function findPricing(world: World, id: unknown) {
  for (const car of world.get(cars)) {
    const pricing = car.pricings.find(it => it.id === Number(id))
    if (pricing) return { car, pricing }
  }
}

const subjectFinders: Record<ApprovalType, (world: World, id: number) => Subject | undefined> = {
  '01'(world, id) {
    const order = findRecord(world, purchaseOrders, id)
    const applyStatus = (_: ApiCall, status: ApprovalStatus) => void (order!.approval = status)
    return (
      order && {
        storeId: order.form.storeId,
        amount: order.form.purchasePrice,
        logs: order.logs,
        applyStatus,
      }
    )
  },
  '02'(world, id) {
    const { car, pricing } = findPricing(world, id) ?? {}
    return (
      car && {
        storeId: car.form.storeId,
        amount: pricing!.suggestedSellingPrice,
        logs: car.logs,
        applyStatus(call, status) {
          pricing!.status = ([0, 1, -1] as const)[status - 1]!
          if (status > 1) Object.assign(pricing!, { operator: getNickname(call), operateTime: now() })
        },
      }
    )
  },
  '03'(world, id) {
    const order = findRecord(world, saleOrders, id)
    const applyStatus = (_: ApiCall, status: ApprovalStatus) => void (order!.approval = status)
    return (
      order && { storeId: order.form.storeId, amount: getOrderTotal(order), logs: order.logs, applyStatus }
    )
  },
  '04'(world, id) {
    const car = findRecord(world, cars, id)
    const order = world.get(purchaseOrders).find(it => it.carId === id)
    return (
      car && {
        storeId: car.form.storeId,
        logs: (order ?? car).logs,
        applyStatus: (_, status) => status === 2 && returnBoughtCar(world, car),
      }
    )
  },
  '05'(world, id) {
    const order = findRecord(world, saleOrders, id)
    return (
      order && {
        storeId: order.form.storeId,
        logs: order.logs,
        applyStatus: (_, status) => status === 2 && returnSoldCar(world, order),
      }
    )
  },
  '06': (world, id) => createDefeatSubject(findRecord(world, purchaseLeads, id)),
  '07': (world, id) => createDefeatSubject(findRecord(world, tickets, id)),
  '08': (world, id) => createDefeatSubject(findRecord(world, saleLeads, id)),
}

const createDefeatSubject = (record?: FollowedUpRecord<{ storeId?: unknown }>): Subject | undefined =>
  record && {
    storeId: record.form.storeId,
    logs: record.logs,
    applyStatus: (_, status) => void (record.status = ([2, 4, 1] as const)[status - 1]!),
  }

const findSubject = (world: World, { type, businessId }: Pick<Approval, 'type' | 'businessId'>) =>
  subjectFinders[type](world, businessId)

// Who decides

/** From this amount on (in 元), an approval needs two decisions. */
const highAmount = 200_000
const stepTitles = ['集团审批', '大区审批', '门店审批']

const isAdministrator = (world: World, userId: number) =>
  !!world
    .get(staff)
    .find(it => it.id === userId)
    ?.roleIds.includes(1)

/** Whether other staff members must approve the requests of this user. Administrators need no approval. */
export const needsApproval = ({ world, userId }: ApiCall) => !isAdministrator(world, userId)

/**
 * Creates the steps of an approval. The manager above the staff member decides first; for a high amount, the next
 * higher manager decides, too. The ids of positions are 1 for the general manager, 2 for a region and 3 for a store.
 * Higher ids are positions in a store without a decision.
 */
function createSteps(world: World, applyUserId: number, amount: unknown): ApprovalStep[] {
  const applicantPositionId = isAdministrator(world, applyUserId)
    ? 2
    : (world.get(staff).find(it => it.id === applyUserId)?.positionId ?? 4)
  const firstPositionId = Math.max(1, Math.min(applicantPositionId, 4) - 1)
  const lastPositionId =
    Number(amount || 0) >= highAmount ? Math.max(1, firstPositionId - 1) : firstPositionId
  return (lastPositionId < firstPositionId ? [firstPositionId, lastPositionId] : [firstPositionId]).map(
    positionId => ({
      title: stepTitles[positionId - 1]!,
      positionId,
    }),
  )
}

/** Returns the step that must be decided next, or undefined if the approval has ended. */
export const getCurrentStep = ({ status, steps }: Approval) =>
  status === 1 ? steps.find(it => !it.status) : undefined

/**
 * Returns the staff members who can decide a step of an approval. Administrators can decide every step and aren't
 * included.
 */
export function getDeciders(world: World, approval: Approval, { positionId }: ApprovalStep) {
  const storeId = Number(findSubject(world, approval)?.storeId)
  return world
    .get(staff)
    .filter(
      person =>
        person.positionId === positionId &&
        person.status === 1 &&
        getManagedStores(world, person.id).some(({ id }) => id === storeId),
    )
}

/** Whether the user can decide the current step of an approval. */
export function canDecide({ world, userId }: ApiCall, approval: Approval): boolean {
  const step = getCurrentStep(approval)
  if (!step || !findSubject(world, approval)) return false
  return isAdministrator(world, userId) || getDeciders(world, approval, step).some(it => it.id === userId)
}

/**
 * Returns the approvals that the user can decide now. The home screen, the to-dos and the list of approvals show them.
 */
export const getPendingApprovals = (call: ApiCall) =>
  call.world.get(approvals).filter(it => canDecide(call, it))

export const positionName = (world: World, positionId: number) =>
  world.get(positions).find(it => it.id === positionId)?.name

// The approvals

/** All approvals, the latest first. */
export const approvals = defineRecords((world): Approval[] => {
  const lastNumbers: Partial<Record<ApprovalType, number>> = {}
  /**
   * Creates an initial approval. The ids are 101, 102, … for type "01" and 201, 202, … for type "02". All decisions
   * were made by the administrator.
   */
  function createInitialApproval(
    [type, businessId]: [ApprovalType, number],
    status: ApprovalStatus,
    applyUserId: number,
    applyTime: string,
    applyRemark: string,
    returned?: PurchaseReturnForm,
  ): Approval {
    const steps = createSteps(world, applyUserId, subjectFinders[type](world, businessId)?.amount)
    const decidedSteps = status === 1 ? steps.slice(0, -1) : status === 2 ? steps : steps.slice(0, 1)
    for (const step of decidedSteps) {
      const remark = status === 3 ? '价格偏高，请与客户再谈。' : '同意'
      Object.assign(step, { status: status === 3 ? 3 : 2, userId: 1, time: applyTime, remark })
    }
    const number = (lastNumbers[type] = (lastNumbers[type] ?? 0) + 1)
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
  const getStaffId = (nickname: string) => world.get(staff).find(it => it.nickname === nickname)?.id ?? 1

  /** A car that goes back to its seller (04), and a sold car that the buyer returns (05). */
  const returns = [
    { type: '04', businessId: 3, vehicleId: 3 },
    { type: '05', businessId: 2, vehicleId: Number(findRecord(world, saleOrders, 2)?.form.vehicleId) },
  ] as const
  const reason = '实际里程与登记不符，双方协商退车。'
  const returnApprovals = returns.map(({ type, businessId, vehicleId }) =>
    createInitialApproval([type, businessId], 1, 5, now(), reason, {
      ...{ vehicleId, applyer: '沈国强', vehicleProblemID: '2', vehicleProblems: '里程不符', reason },
      ...{ remark: '', defaulting: 2, paymentAmount: 80000, defaultingAmount: 2000, returnDate: today() },
    }),
  )

  const orders = [
    ...world.get(purchaseOrders).map(order => ({ type: '01' as const, order })),
    ...world.get(saleOrders).map(order => ({ type: '03' as const, order })),
  ]
  const orderApprovals = orders.flatMap(({ type, order: { id, approval, creator, createTime } }) =>
    approval
      ? [createInitialApproval([type, id], approval, getStaffId(creator), createTime, '价格已谈妥，请审批。')]
      : [],
  )
  // Initial pricings have ids up to 1000. Users may have created more before the approvals are loaded for the first
  // time.
  const initialPricings = world.get(cars).flatMap(it => it.pricings.filter(({ id }) => id <= 1000))
  const priceApprovals = initialPricings.map(({ id, status, applyUser, applyTime }) =>
    createInitialApproval(
      ['02', id],
      status === 0 ? 1 : status === 1 ? 2 : 3,
      getStaffId(applyUser),
      applyTime,
      '按市场行情定价',
    ),
  )

  const followedUpRecords = [
    ...world.get(purchaseLeads).map(record => ({ type: '06' as const, record })),
    ...world.get(tickets).map(record => ({ type: '07' as const, record })),
    ...world.get(saleLeads).map(record => ({ type: '08' as const, record })),
  ]
  const defeatApprovals = followedUpRecords.flatMap(
    ({ type, record: { id, status, creator, followUps } }) => {
      const [lastFollowUp] = followUps
      if (!lastFollowUp || (status !== 2 && status !== 4)) return []
      return [
        createInitialApproval(
          [type, id],
          status === 2 ? 1 : 2,
          getStaffId(creator),
          lastFollowUp.createTime,
          lastFollowUp.content,
        ),
      ]
    },
  )
  return [...returnApprovals, ...orderApprovals, ...priceApprovals, ...defeatApprovals].toSorted((a, b) =>
    b.applyTime.localeCompare(a.applyTime),
  )
})

/** The names of the statuses 1 to 3. */
export const approvalStatusNames = ['审批中', '已通过', '已驳回']

/** Returns the approvals whose record still exists, because users can delete leads and tickets. */
export const getExistingApprovals = (world: World) =>
  world.get(approvals).filter(it => findSubject(world, it))

export const findApprovals = (world: World, type: ApprovalType, businessId: unknown) =>
  world.get(approvals).filter(it => it.type === type && it.businessId === Number(businessId))

export function getApproval({ world }: Pick<ApiCall, 'world'>, id: unknown): Approval {
  const approval = world.get(approvals).find(it => it.id === Number(id))
  if (!approval) throw new ApiError('A0400', '审批不存在')
  return approval
}

// Requests and decisions

/** Requests an approval. If the user is an administrator, it is approved immediately. */
export function submitApproval(
  call: ApiCall,
  type: ApprovalType,
  subjectId: unknown,
  applyRemark: string,
  returned?: PurchaseReturnForm,
): Approval {
  const { world, userId } = call
  const businessId = Number(subjectId)
  const subject = subjectFinders[type](world, businessId)
  if (!subject) throw new ApiError('A0400', '记录不存在')
  if (findApprovals(world, type, businessId).some(it => it.status === 1)) {
    throw new ApiError('A0400', '审批中，请勿重复申请')
  }
  const id = world.nextId()
  const approval: Approval = {
    ...{ id, code: `SP${10000 + id}`, type, businessId, status: 1, applyRemark, returned },
    ...{ applyUserId: userId, applyTime: now() },
    steps: createSteps(world, userId, subject.amount),
  }
  world.get(approvals).unshift(approval)
  if (needsApproval(call)) publishStatus(call, approval)
  else decideApproval(call, approval, true, '')
  return approval
}

/**
 * Approves or rejects the current step. The approval ends with a rejection or after the last step; otherwise the next
 * step must be decided.
 */
export function decideApproval(call: ApiCall, approval: Approval, isApproved: boolean, remark = ''): void {
  const step = getCurrentStep(approval)
  if (!step) throw new ApiError('A0400', '该审批已处理')
  if (!canDecide(call, approval)) throw new ApiError('A0301', '您没有该审批的操作权限')
  Object.assign(step, { status: isApproved ? 2 : 3, userId: call.userId, time: now(), remark })
  if (isApproved && approval.steps.some(it => !it.status)) return
  approval.status = isApproved ? 2 : 3
  publishStatus(call, approval)
}

/** Updates the record that the approval is about, and notifies the users. */
function publishStatus(call: ApiCall, approval: Approval): void {
  const { type, status, id, code } = approval
  const { title, messageCodes } = approvalKinds[type]
  const subject = findSubject(call.world, approval)!
  subject.applyStatus(call, status)
  const statusName = approvalStatusNames[status - 1]!
  subject.logs.unshift(createLogEntry(call, `${title}${statusName}`))
  sendMessage(call.world, {
    ...{ pushMessageClass: 6, fb: messageCodes[status - 1]!, pid: id, title },
    ...{
      shortMessage: `审批编号：${code}`,
      longMessage: `${title}${statusName}`,
      operator: getNickname(call),
    },
  })
}
