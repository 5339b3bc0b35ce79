import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import type { ApprovalStatus, ApprovalType } from '@/common/api/types/approvalManage'
import { Refusal, type Call } from '../api'
import { kind, type World } from '../world'
import { cars } from './cars'
import { logEntry, now, today } from './log'
import { staff } from './organisation'
import { purchaseOrders, saleOrders } from './trade'

/** What somebody asks for, and what the approver says to it. The latest stand first. */
export interface Approval {
  id: number
  type: ApprovalType
  /** The order; of a purchase return the car. */
  businessId: number
  status: ApprovalStatus
  applyUserId: number
  applyTime: string
  applyRemark: string
  approverId?: number
  approvalTime?: string
  approvalRemark?: string
  /** What a return was asked for with. */
  returned?: PurchaseReturnForm
}

export const approvals = kind((world): Approval[] => {
  const granted = (type: ApprovalType, order: { id: number; createTime: string }, at: number): Approval => ({
    id: (type === '01' ? 1 : 101) + at,
    type,
    businessId: order.id,
    status: 2,
    applyUserId: 5,
    applyTime: order.createTime,
    applyRemark: '价格已谈妥，请审批。',
    approverId: 1,
    approvalTime: order.createTime,
    approvalRemark: '同意',
  })
  /** One car each that its seller and its buyer are to take and give back. */
  const returns = [
    { type: '04', businessId: 3, vehicleId: 3 },
    { type: '05', businessId: 2, vehicleId: Number(world.of(saleOrders)[1]?.form.vehicleId) },
  ] as const
  return [
    ...returns.map(({ type, businessId, vehicleId }, at): Approval => {
      const reason = '实际里程与登记不符，双方协商退车。'
      const returned: PurchaseReturnForm = {
        ...{ vehicleId, applyer: '沈国强', vehicleProblemID: '2', vehicleProblems: '里程不符', reason },
        ...{ remark: '', defaulting: 2, paymentAmount: 80000, defaultingAmount: 2000, returnDate: today() },
      }
      return {
        ...{ id: 201 + at, type, businessId, status: 1, returned },
        ...{ applyUserId: 5, applyTime: now(), applyRemark: reason },
      }
    }),
    ...world
      .of(purchaseOrders)
      .filter(it => it.approval === 2)
      .map((order, at) => granted('01', order, at)),
    ...world
      .of(saleOrders)
      .filter(it => it.approval === 2)
      .map((order, at) => granted('03', order, at)),
  ]
})

export const approvalsOf = (world: World, type: ApprovalType, businessId: unknown) =>
  world.of(approvals).filter(it => it.type === type && it.businessId === Number(businessId))

/** An administrator asks nobody. */
export const needsApproval = ({ world, userId }: Call) =>
  !world
    .of(staff)
    .find(it => it.id === userId)
    ?.roleIds.includes(1)

export function askFor(
  call: Call,
  type: ApprovalType,
  business: unknown,
  applyRemark: string,
  returned?: PurchaseReturnForm,
): Approval {
  const businessId = Number(business)
  if (approvalsOf(call.world, type, businessId).some(it => it.status === 1)) {
    throw new Refusal('A0400', '审批中，请勿重复申请')
  }
  const approval: Approval = {
    ...{ id: call.world.nextId(), type, businessId, status: 1, applyRemark, returned },
    ...{ applyUserId: call.userId, applyTime: now() },
  }
  call.world.of(approvals).unshift(approval)
  if (needsApproval(call)) settle(call, approval, 1)
  else decide(call, approval, 2, '')
  return approval
}

export function decide(call: Call, approval: Approval, status: 2 | 3, approvalRemark: string): void {
  Object.assign(approval, { status, approvalRemark, approverId: call.userId, approvalTime: now() })
  settle(call, approval, status)
}

/** What becomes of the order and the car. */
function settle(call: Call, { type, businessId }: Approval, status: ApprovalStatus): void {
  const { world } = call
  const isGranted = status === 2
  const bought = world.of(purchaseOrders).find(it => (type === '04' ? it.carId : it.id) === businessId)
  const sold = world.of(saleOrders).find(it => it.id === businessId)
  const order = type === '01' || type === '04' ? bought : sold
  const what = ({ '01': '采购审批', '03': '销售审批', '04': '采购退车', '05': '销售退车' } as const)[
    type as '01'
  ]
  order?.logs.unshift(logEntry(call, `${what}${['审批中', '已通过', '已驳回'][status - 1]}`))
  if (order && (type === '01' || type === '03')) order.approval = status
  if (order && isGranted && (type === '04' || type === '05')) order.isReturned = true

  const carId = type === '04' ? businessId : Number(sold?.form.vehicleId)
  const car = isGranted && world.of(cars).find(it => it.id === carId)
  if (car && type === '04') car.stockStatus = 2
  if (car && type === '05') {
    Object.assign(car, { stockStatus: 1, saleStatus: 1, sellingDate: undefined, soldFor: undefined })
  }
}
