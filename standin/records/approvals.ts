import { ApprovalStatus, ApprovalType } from '@/common/api/types/approvalManage'
import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import { LeadStatus } from '@/common/api/types/clueManage'
import type { LogRow } from '@/common/api/types/common'
import { EnabledStatus } from '@/common/api/types/system'
import { ApiError, type ApiCall } from '../api'
import { defineRecords, type RecordKind, type World } from '../world'
import { cars, PricingRequestStatus, type Car, type Pricing } from './cars'
import type { FollowedUpRecord } from './followedUpRecords'
import { purchaseLeads, saleLeads } from './leads'
import { createLogEntry, getNickname, now, today } from './log'
import { MessageClass, sendMessage } from './messages'
import {
  purchaseOrders,
  saleOrders,
  getOrderTotal,
  notRequested,
  type PurchaseOrder,
  type SaleOrder,
} from './orders'
import { getManagedStores, PositionId, positions, rootRoleId, staff } from './institution'
import { tickets } from './tickets'
import { returnBoughtCar, returnSoldCar } from './trade'

/**
 * A request of a staff member that a manager must approve or reject. It is about an order, a sale price, the return of a
 * car, or a lead (or ticket) that ends without a deal. The position of the staff member determines which manager
 * decides. A high amount needs two decisions.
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
  returnForm?: PurchaseReturnForm
}

export interface ApprovalStep {
  title: string
  /** Staff members with this position can decide for the stores that they manage. */
  positionId: number
  /** The decision. The following fields contain who has decided, when and why. */
  status?: typeof ApprovalStatus.approved | typeof ApprovalStatus.rejected
  userId?: number
  time?: string
  remark?: string
}

interface ApprovalKind {
  title: string
  /** Codes of the messages about a request, its approval and its rejection. */
  messageCodes: [requested: number, approved: number, rejected: number]
}

export const approvalKinds: Record<ApprovalType, ApprovalKind> = {
  [ApprovalType.purchaseOrder]: { title: '采购审批', messageCodes: [600, 601, 602] },
  [ApprovalType.salePrice]: { title: '销售定价审批', messageCodes: [610, 611, 612] },
  [ApprovalType.saleOrder]: { title: '销售审批', messageCodes: [620, 621, 622] },
  [ApprovalType.purchaseReturn]: { title: '采购退车审批', messageCodes: [624, 625, 626] },
  [ApprovalType.saleReturn]: { title: '销售退车审批', messageCodes: [711, 712, 713] },
  [ApprovalType.purchaseLeadDefeat]: { title: '采购线索战败审批', messageCodes: [715, 716, 717] },
  [ApprovalType.ticketDefeat]: { title: '评估工单战败审批', messageCodes: [718, 719, 720] },
  [ApprovalType.saleLeadDefeat]: { title: '销售线索战败审批', messageCodes: [721, 722, 723] },
}

// The records that need an approval

/** What an approval needs to know about its record, for example about an order. */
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

/** Finds a pricing by its id. Also returns the car to which it belongs. */
export function findPricing(world: World, id: unknown) {
  for (const car of world.get(cars)) {
    const pricing = car.pricings.find(it => it.id === Number(id))
    if (pricing) return { car, pricing }
  }
}

/** Finds the record of an approval, depending on the type. Returns undefined if the record has been deleted. */
const subjectFinders: Record<ApprovalType, (world: World, id: number) => Subject | undefined> = {
  /** Finds the purchase order to approve. A high purchase price needs two decisions. */
  [ApprovalType.purchaseOrder](world, id) {
    const order = findRecord(world, purchaseOrders, id)
    return order && createOrderSubject(order, order.form.purchasePrice)
  },
  /** Finds the new prices to approve, and the car to which they belong. */
  [ApprovalType.salePrice](world, id) {
    const pricingWithCar = findPricing(world, id)
    return pricingWithCar && createPricingSubject(pricingWithCar.car, pricingWithCar.pricing)
  },
  /** Finds the sales order to approve. A high total amount needs two decisions. */
  [ApprovalType.saleOrder](world, id) {
    const order = findRecord(world, saleOrders, id)
    return order && createOrderSubject(order, getOrderTotal(order))
  },
  /** Finds the car that the dealer wants to return to its seller. */
  [ApprovalType.purchaseReturn](world, id) {
    const car = findRecord(world, cars, id)
    return car && createPurchaseReturnSubject(world, car)
  },
  /** Finds the sales order whose buyer wants to return the car. */
  [ApprovalType.saleReturn](world, id) {
    const order = findRecord(world, saleOrders, id)
    return order && createSaleReturnSubject(world, order)
  },
  [ApprovalType.purchaseLeadDefeat]: (world, id) => createDefeatSubject(findRecord(world, purchaseLeads, id)),
  [ApprovalType.ticketDefeat]: (world, id) => createDefeatSubject(findRecord(world, tickets, id)),
  [ApprovalType.saleLeadDefeat]: (world, id) => createDefeatSubject(findRecord(world, saleLeads, id)),
}

const findSubject = (world: World, { type, businessId }: Pick<Approval, 'type' | 'businessId'>) =>
  subjectFinders[type](world, businessId)

/** Describes an order for its approval. The order gets the same status as the approval. */
const createOrderSubject = (order: PurchaseOrder | SaleOrder, amount: unknown): Subject => ({
  storeId: order.form.storeId,
  amount,
  logs: order.logs,
  applyStatus(_, status) {
    order.approval = status
  },
})

/** The status that a pricing gets, by the status of its approval. */
const pricingStatuses = {
  [ApprovalStatus.pending]: PricingRequestStatus.inApproval,
  [ApprovalStatus.approved]: PricingRequestStatus.approved,
  [ApprovalStatus.rejected]: PricingRequestStatus.rejected,
}

/** Describes the new prices of a car for their approval. After the decision, they also show who has decided and when. */
const createPricingSubject = (car: Car, pricing: Pricing): Subject => ({
  storeId: car.form.storeId,
  amount: pricing.suggestedSellingPrice,
  logs: car.logs,
  applyStatus(call, status) {
    pricing.status = pricingStatuses[status]
    // A pending approval has no decision that the pricing could show.
    if (status === ApprovalStatus.pending) return
    pricing.operator = getNickname(call)
    pricing.operateTime = now()
  },
})

/** Describes a car for the approval of its return to the seller. The approval is logged in the purchase order. */
function createPurchaseReturnSubject(world: World, car: Car): Subject {
  const order = world.get(purchaseOrders).find(it => it.carId === car.id)
  return {
    storeId: car.form.storeId,
    logs: (order ?? car).logs,
    applyStatus(_, status) {
      if (status === ApprovalStatus.approved) returnBoughtCar(world, car)
    },
  }
}

/** Describes a sales order for the approval of its return: the buyer gives the car back. */
const createSaleReturnSubject = (world: World, order: SaleOrder): Subject => ({
  storeId: order.form.storeId,
  logs: order.logs,
  applyStatus(_, status) {
    if (status === ApprovalStatus.approved) returnSoldCar(world, order)
  },
})

/** The status of a lead (or ticket) that should end without a deal, by the status of its approval. */
const defeatStatuses = {
  [ApprovalStatus.pending]: LeadStatus.inReview,
  [ApprovalStatus.approved]: LeadStatus.defeated,
  [ApprovalStatus.rejected]: LeadStatus.open,
}

/** Describes a lead (or ticket) for the approval to end it without a deal. */
function createDefeatSubject(record?: FollowedUpRecord<{ storeId?: unknown }>): Subject | undefined {
  if (!record) return undefined
  return {
    storeId: record.form.storeId,
    logs: record.logs,
    applyStatus(_, status) {
      record.status = defeatStatuses[status]
    },
  }
}

// Who decides

/** From this amount on (in 元), an approval needs two decisions. */
const highAmount = 200_000
/** Titles of the steps, by the id of the position that decides. */
const stepTitles: Record<number, string> = {
  [PositionId.generalManager]: '集团审批',
  [PositionId.regionManager]: '大区审批',
  [PositionId.storeManager]: '门店审批',
}

function isAdministrator(world: World, userId: number): boolean {
  const user = world.get(staff).find(it => it.id === userId)
  return !!user?.roleIds.includes(rootRoleId)
}

/** Whether other staff members must approve the requests of this user. Administrators need no approval. */
export const needsApproval = ({ world, userId }: ApiCall) => !isAdministrator(world, userId)

/** Creates the steps of an approval. For a high amount, the next higher manager must decide, too. */
function createSteps(world: World, applyUserId: number, amount: unknown): ApprovalStep[] {
  const firstPositionId = getFirstDecidingPosition(world, applyUserId)
  // Higher positions have lower ids. The general manager has the lowest one.
  const hasHigherPosition = firstPositionId > PositionId.generalManager
  const needsSecondDecision = hasHigherPosition && Number(amount || 0) >= highAmount
  const positionIds = needsSecondDecision ? [firstPositionId, firstPositionId - 1] : [firstPositionId]
  return positionIds.map(positionId => ({ title: stepTitles[positionId]!, positionId }))
}

/** Returns the position of the next higher manager, who decides first. Higher positions have lower ids. */
function getFirstDecidingPosition(world: World, applyUserId: number): number {
  if (isAdministrator(world, applyUserId)) return PositionId.generalManager
  const applicant = world.get(staff).find(it => it.id === applyUserId)
  if (!applicant) return PositionId.storeManager
  const nextHigherPositionId = Math.max(PositionId.generalManager, applicant.positionId - 1)
  // Sales consultants, appraisers and others work for the store manager.
  return Math.min(nextHigherPositionId, PositionId.storeManager)
}

/** Returns the step that must be decided next, or undefined if the approval has ended. */
export const getCurrentStep = ({ status, steps }: Approval) =>
  status === ApprovalStatus.pending ? steps.find(it => !it.status) : undefined

/** Returns the managers who can decide a step. Administrators can decide every step, but aren't included. */
export function getDeciders(world: World, approval: Approval, { positionId }: ApprovalStep) {
  const storeId = Number(findSubject(world, approval)?.storeId)
  return world
    .get(staff)
    .filter(
      person =>
        person.positionId === positionId &&
        person.status === EnabledStatus.enabled &&
        getManagedStores(world, person.id).some(({ id }) => id === storeId),
    )
}

/** Whether the user can decide the current step of an approval. */
export function canDecide({ world, userId }: ApiCall, approval: Approval): boolean {
  const step = getCurrentStep(approval)
  if (!step || !findSubject(world, approval)) return false
  return isAdministrator(world, userId) || getDeciders(world, approval, step).some(it => it.id === userId)
}

/** Returns the approvals that the user can decide now, for the home screen, the to-dos and the approval list. */
export const getPendingApprovals = (call: ApiCall) =>
  call.world.get(approvals).filter(it => canDecide(call, it))

export const getPositionName = (world: World, positionId: number) =>
  world.get(positions).find(it => it.id === positionId)?.name

// The approvals

/** All approvals, the latest first. At first, these are the approvals of the sample records. */
export const approvals = defineRecords((world): Approval[] => {
  const requests = [
    ...createReturnRequests(world),
    ...createOrderRequests(world, ApprovalType.purchaseOrder, world.get(purchaseOrders)),
    ...createOrderRequests(world, ApprovalType.saleOrder, world.get(saleOrders)),
    ...createPriceRequests(world),
    ...createDefeatRequests(world, ApprovalType.purchaseLeadDefeat, world.get(purchaseLeads)),
    ...createDefeatRequests(world, ApprovalType.ticketDefeat, world.get(tickets)),
    ...createDefeatRequests(world, ApprovalType.saleLeadDefeat, world.get(saleLeads)),
  ]
  const lastNumbers: Partial<Record<ApprovalType, number>> = {}
  const sampleApprovals = requests.map(request => {
    const number = (lastNumbers[request.type] ?? 0) + 1
    lastNumbers[request.type] = number
    // The ids are 101, 102, … for type "01" and 201, 202, … for type "02".
    return createSampleApproval(world, Number(request.type) * 100 + number, request)
  })
  return sampleApprovals.toSorted((a, b) => b.applyTime.localeCompare(a.applyTime))
})

/** A sample approval without its id and its steps. */
type SampleRequest = Omit<Approval, 'id' | 'code' | 'steps'>

/** Creates a sample approval with the steps that its amount needs. */
function createSampleApproval(world: World, id: number, request: SampleRequest): Approval {
  const { returnForm, ...fields } = request
  const subject = findSubject(world, request)
  const steps = createSteps(world, request.applyUserId, subject?.amount)
  decideSampleSteps(steps, request)
  return { id, code: `SP${10000 + id}`, ...fields, steps, returnForm }
}

/** Adds the decisions to the steps of a sample approval. All of them were made by the administrator. */
function decideSampleSteps(steps: ApprovalStep[], { status, applyTime }: SampleRequest): void {
  const decision = { userId: 1, time: applyTime }
  if (status === ApprovalStatus.rejected) {
    Object.assign(steps[0]!, { status, ...decision, remark: '价格偏高，请与客户再谈。' })
    return
  }
  // If the approval is pending, its last step hasn't been decided yet.
  const approvedSteps = status === ApprovalStatus.pending ? steps.slice(0, -1) : steps
  for (const step of approvedSteps) {
    Object.assign(step, { status: ApprovalStatus.approved, ...decision, remark: '同意' })
  }
}

/** Returns the id of a staff member by their name. If the name is unknown, returns the id of the administrator. */
const getStaffId = (world: World, nickname: string) =>
  world.get(staff).find(it => it.nickname === nickname)?.id ?? 1

/** Creates two requests: the dealer returns a car to its seller, and a buyer returns a car to the dealer. */
function createReturnRequests(world: World): SampleRequest[] {
  const boughtCarId = 3
  const saleOrderId = 2
  const soldCarId = Number(findRecord(world, saleOrders, saleOrderId)?.form.vehicleId)
  // A purchase return belongs to the car, and a sales return belongs to the order.
  return [
    createReturnRequest(ApprovalType.purchaseReturn, boughtCarId, boughtCarId),
    createReturnRequest(ApprovalType.saleReturn, saleOrderId, soldCarId),
  ]
}

/** Creates the request of a store manager to return a car. `businessId` is the id of the car or of the sales order. */
function createReturnRequest(type: ApprovalType, businessId: number, vehicleId: number): SampleRequest {
  const storeManager = { id: 5, nickname: '沈国强' }
  const reason = '实际里程与登记不符，双方协商退车。'
  return {
    type,
    businessId,
    status: ApprovalStatus.pending,
    applyUserId: storeManager.id,
    applyTime: now(),
    applyRemark: reason,
    returnForm: {
      vehicleId,
      applyer: storeManager.nickname,
      vehicleProblemID: '2',
      vehicleProblems: '里程不符',
      reason,
      remark: '',
      defaulting: 2,
      paymentAmount: 80000,
      defaultingAmount: 2000,
      returnDate: today(),
    },
  }
}

/** Creates the approvals of the sample orders. An approval has the same status as its order. */
const createOrderRequests = (world: World, type: ApprovalType, orders: (PurchaseOrder | SaleOrder)[]) =>
  orders.flatMap(({ id, approval, creator, createTime }): SampleRequest[] => {
    if (approval === notRequested) return []
    const applyUserId = getStaffId(world, creator)
    const applyRemark = '价格已谈妥，请审批。'
    return [{ type, businessId: id, status: approval, applyUserId, applyTime: createTime, applyRemark }]
  })

/** The status of a sample approval, by the status of its pricing. */
const approvalStatuses = {
  [PricingRequestStatus.inApproval]: ApprovalStatus.pending,
  [PricingRequestStatus.approved]: ApprovalStatus.approved,
  [PricingRequestStatus.rejected]: ApprovalStatus.rejected,
}

/** The highest id that a sample pricing can have. Pricings that users add have higher ids. */
const maxSampleId = 1000

/** Creates the approvals of the sample pricings, with the same statuses. */
const createPriceRequests = (world: World): SampleRequest[] =>
  world
    .get(cars)
    .flatMap(car => car.pricings.filter(({ id }) => id <= maxSampleId))
    .map(({ id, status, applyUser, applyTime }) => ({
      type: ApprovalType.salePrice,
      businessId: id,
      status: approvalStatuses[status],
      applyUserId: getStaffId(world, applyUser),
      applyTime,
      applyRemark: '按市场行情定价',
    }))

/** Creates the approvals of the sample leads (or tickets) that end without a deal. Other leads need no approval. */
const createDefeatRequests = (world: World, type: ApprovalType, records: FollowedUpRecord<unknown>[]) =>
  records.flatMap(({ id, status: recordStatus, creator, followUps }): SampleRequest[] => {
    const [lastFollowUp] = followUps
    const isInReview = recordStatus === LeadStatus.inReview
    const needsApproval = isInReview || recordStatus === LeadStatus.defeated
    if (!lastFollowUp || !needsApproval) return []
    const status = isInReview ? ApprovalStatus.pending : ApprovalStatus.approved
    const applyUserId = getStaffId(world, creator)
    const { createTime: applyTime, content: applyRemark } = lastFollowUp
    return [{ type, businessId: id, status, applyUserId, applyTime, applyRemark }]
  })

/** Names of the statuses, in the order of `ApprovalStatus`. */
export const approvalStatusNames = ['审批中', '已通过', '已驳回']

/** Returns the approvals whose record still exists. Users can delete leads and tickets, but not their approvals. */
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

/** Requests an approval for a record. The request of an administrator is approved immediately. */
export function submitApproval(
  call: ApiCall,
  type: ApprovalType,
  recordId: unknown,
  applyRemark: string,
  returnForm?: PurchaseReturnForm,
): Approval {
  const { world, userId } = call
  const businessId = Number(recordId)
  const subject = subjectFinders[type](world, businessId)
  if (!subject) throw new ApiError('A0400', '记录不存在')
  if (findApprovals(world, type, businessId).some(it => it.status === ApprovalStatus.pending)) {
    throw new ApiError('A0400', '审批中，请勿重复申请')
  }
  const id = world.nextId()
  const approval: Approval = {
    id,
    code: `SP${10000 + id}`,
    type,
    businessId,
    status: ApprovalStatus.pending,
    applyRemark,
    returnForm,
    applyUserId: userId,
    applyTime: now(),
    steps: createSteps(world, userId, subject.amount),
  }
  world.get(approvals).unshift(approval)
  if (needsApproval(call)) {
    publishStatus(call, approval)
  } else {
    const isApproved = true
    decideApproval(call, approval, isApproved)
  }
  return approval
}

/** Approves or rejects the current step of an approval. The approval ends with a rejection or with its last step. */
export function decideApproval(call: ApiCall, approval: Approval, isApproved: boolean, remark = ''): void {
  const step = getCurrentStep(approval)
  if (!step) throw new ApiError('A0400', '该审批已处理')
  if (!canDecide(call, approval)) throw new ApiError('A0301', '您没有该审批的操作权限')
  const status = isApproved ? ApprovalStatus.approved : ApprovalStatus.rejected
  Object.assign(step, { status, userId: call.userId, time: now(), remark })
  const hasNextStep = approval.steps.some(it => !it.status)
  if (isApproved && hasNextStep) return
  approval.status = status
  publishStatus(call, approval)
}

/** Applies the new status of an approval to its record, for example an order. Logs it and sends a message to users. */
function publishStatus(call: ApiCall, approval: Approval): void {
  const { type, status, id, code } = approval
  const { title, messageCodes } = approvalKinds[type]
  const subject = findSubject(call.world, approval)!
  subject.applyStatus(call, status)
  const titleWithStatus = `${title}${approvalStatusNames[status - 1]!}`
  subject.logs.unshift(createLogEntry(call, titleWithStatus))
  sendMessage(call.world, {
    pushMessageClass: MessageClass.approvals,
    fb: messageCodes[status - 1]!,
    pid: id,
    title,
    shortMessage: `审批编号：${code}`,
    longMessage: titleWithStatus,
    operator: getNickname(call),
  })
}
