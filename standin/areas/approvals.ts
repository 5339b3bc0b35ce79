import { ApprovalType, DefeatType } from '@/common/api/types/approvalManage'
import { ReviewResult, type Review } from '@/common/api/types/common'
import type { Customer } from '@/common/api/types/customerManage'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { toWan } from '../records/amounts'
import {
  approvalKinds,
  getApproval,
  findApprovals,
  submitApproval,
  decideApproval,
  getPositionName,
  approvalStatusNames,
  findPricing,
  getPendingApprovals,
  type Approval,
  type ApprovalStep,
} from '../records/approvals'
import type { FollowUp } from '../records/followedUpRecords'
import { getNickname } from '../records/log'
import { findCar, toPurchaseRow, toSaleRow, toOrderCar } from '../records/orderViews'
import { getPurchaseOrder, getSaleOrder } from '../records/orders'
import { getStoreWithRegion, staff } from '../records/institution'
import { getLead, getLevelName, purchaseKind, saleKind } from './leads'
import { addToDos, ToDoType } from './toDos'
import { getTicket, toTicketRow } from './tickets'

const service = 'erp-manage-approval'

/**
 * Returns the order that the user must approve. If they must approve a price or a purchase return, returns the car
 * instead.
 */
export function toOrderOrCarRow(call: ApiCall, { type, businessId }: Approval) {
  const { world } = call
  if (type === ApprovalType.purchaseOrder) return toPurchaseRow(world, getPurchaseOrder(call, businessId))
  if (type === ApprovalType.saleOrder || type === ApprovalType.saleReturn) {
    // Rows of approvals never contain the profit of an order.
    const canSeeProfit = false
    return toSaleRow(world, getSaleOrder(call, businessId), canSeeProfit)
  }
  // The approval of a price contains the id of the price. The approval of a purchase return contains the id of the car.
  const carId = type === ApprovalType.salePrice ? findPricing(world, businessId)?.car.id : businessId
  return {
    ...toOrderCar(world, {}, carId),
    ...getStoreWithRegion(world, findCar(world, carId)?.form.storeId),
  }
}

// The approvals of a single order, price or return

/** Returns who has decided a step of an approval, and when. */
export function toDecisionFields(call: ApiCall, step: ApprovalStep) {
  const decider = call.world.get(staff).find(it => it.id === step.userId)
  return {
    approvalUsername: getNickname(call, step.userId),
    approvalUserRoleName: getPositionName(call.world, decider?.positionId ?? 0),
    // The title of a step begins with the level of the manager: 大区 in 大区审批.
    approvalUserManageType: step.title.slice(0, 2),
    approvalTime: step.time,
    approvalRemark: step.remark,
  }
}

const approvalTypeByPath = {
  approvalPurchaseOrders: ApprovalType.purchaseOrder,
  approvalSalePricing: ApprovalType.salePrice,
  approvalSaleOrders: ApprovalType.saleOrder,
  approvalPurchaseReturn: ApprovalType.purchaseReturn,
  approvalSaleReturn: ApprovalType.saleReturn,
}
for (const [path, type] of Object.entries(approvalTypeByPath)) {
  on.post(`${service}/v1/approvalRecords/${path}/{id}`, call =>
    findApprovals(call.world, type, call.params.id).map(approval => {
      const lastDecision = approval.steps.findLast(step => step.status)
      return {
        id: approval.id,
        title: approvalKinds[type].title,
        status: approval.status,
        statusName: approvalStatusNames[approval.status - 1],
        applyUsername: getNickname(call, approval.applyUserId),
        applyTime: approval.applyTime,
        applyRemark: approval.applyRemark,
        approvalInfo: lastDecision ? toDecisionFields(call, lastDecision) : null,
      }
    }),
  )
}

on.post(`${service}/v1/approvalBusinesses/apply`, call => {
  const { businessType, businessId, remark } = call.params
  submitApproval(call, businessType, businessId, remark)
})
on.post(`${service}/v1/approvalBusinesses/review`, call => {
  const { id, optype, remark } = call.params
  const isApproved = Number(optype) === ReviewResult.approve
  decideApproval(call, getApproval(call, id), isApproved, remark)
})

// Approvals of leads and tickets that end without a deal

/**
 * A lead or ticket that ends without a deal needs an approval. This type contains what differs between purchase leads,
 * sales leads and tickets.
 */
export interface DefeatKind {
  type: ApprovalType
  /** The code of this kind of approval on the screen of the lead or ticket. */
  defeatType: DefeatType
  /** Name of the field with the id of the lead or ticket. */
  idField: 'purchaseLeadId' | 'saleLeadId' | 'ticketId'
  getRecord(call: ApiCall, id: unknown): { id: number; followUps: FollowUp[] }
  /** The path of the endpoints for the leads or tickets themselves. */
  recordPath: string
  /**
   * The path of the endpoints for the approvals. `listEndpoint` under this path returns all approvals of one lead or
   * ticket.
   */
  approvalPath: string
  listEndpoint: string
  /** The permission that a response contains if the user can decide on the approval. */
  reviewPerm: string
}
export const defeatKinds: DefeatKind[] = [
  {
    type: ApprovalType.purchaseLeadDefeat,
    defeatType: DefeatType.purchaseLead,
    idField: 'purchaseLeadId',
    getRecord: ({ world }, id) => getLead(world, purchaseKind, id),
    recordPath: 'erp-manage-opportunity/v1/purchaseLeads',
    approvalPath: 'erp-manage-opportunity/v1/purchaseLeadDefeat',
    listEndpoint: 'listByPurchaseLead',
    reviewPerm: 'purchase_lead:evaluate',
  },
  {
    type: ApprovalType.saleLeadDefeat,
    defeatType: DefeatType.saleLead,
    idField: 'saleLeadId',
    getRecord: ({ world }, id) => getLead(world, saleKind, id),
    recordPath: 'erp-manage-opportunity/v1/saleLeads',
    approvalPath: 'erp-manage-opportunity/v1/saleLeadDefeat',
    listEndpoint: 'listBySaleLeadId',
    reviewPerm: 'sale_lead:evaluate',
  },
  {
    type: ApprovalType.ticketDefeat,
    defeatType: DefeatType.ticket,
    idField: 'ticketId',
    getRecord: getTicket,
    recordPath: 'erp-manage-ticket/v1/tickets',
    approvalPath: 'erp-manage-ticket/v1/ticketDefeat',
    listEndpoint: 'listByTicket',
    reviewPerm: 'ticket:review',
  },
]

/** Adds the endpoints that list and decide the approvals for ending a lead or ticket without a deal. */
function addDefeatEndpoints({
  type,
  defeatType,
  idField,
  recordPath,
  approvalPath,
  listEndpoint,
}: DefeatKind) {
  // The remark of the applicant has another name in approvals of tickets than in approvals of leads.
  const remarkField = defeatType === DefeatType.ticket ? 'defeatReasonName' : 'followupContent'
  on.post(`${approvalPath}/${listEndpoint}`, call => {
    const rows = findApprovals(call.world, type, call.params[idField]).map(approval => ({
      id: approval.id,
      type: defeatType,
      typeName: approvalKinds[type].title,
      status: approval.status,
      statusName: approvalStatusNames[approval.status - 1],
      applyUserName: getNickname(call, approval.applyUserId),
      applyTime: approval.applyTime,
      [remarkField]: approval.applyRemark,
    }))
    return getPage(rows, call.params)
  })
  on.put(`${approvalPath}/{id}/review`, call => {
    const { id, status, comments } = call.params
    const isApproved = Number(status) === ReviewResult.approve
    decideApproval(call, getApproval(call, id), isApproved, comments)
  })
  // The screen of the lead or ticket sends the same decision to this endpoint, without the id of the approval.
  on.put(`${recordPath}/{id}/review`, call => {
    const { result, reviewComments } = call.params as Review
    const [latestApproval] = findApprovals(call.world, type, call.params.id)
    if (!latestApproval) throw new ApiError('A0400', '没有待审核的申请')
    const isApproved = Number(result) === ReviewResult.approve
    decideApproval(call, latestApproval, isApproved, reviewComments)
  })
}
defeatKinds.forEach(addDefeatEndpoints)

// The list of to-dos: approvals that wait for the user

/** Returns the to-do for an approval to end a ticket without a deal. */
function toTicketTask(call: ApiCall, { businessId, code, applyTime, applyUserId }: Approval) {
  const { drivenDistance, ...ticket } = toTicketRow(call.world, getTicket(call, businessId))
  return {
    ...getStoreWithRegion(call.world, ticket.storeId),
    carName: ticket.carName,
    ticketDefeatItem: {
      ...ticket,
      code,
      applyTime,
      applyUserName: getNickname(call, applyUserId),
      drivenDistance: drivenDistance && toWan(drivenDistance),
    },
  }
}

/** Returns the to-do for an approval to end a lead without a deal. */
function toLeadTask(call: ApiCall, { type, businessId, code, applyTime, applyUserId }: Approval) {
  const { world } = call
  const isPurchaseLead = type === ApprovalType.purchaseLeadDefeat
  const { form } = isPurchaseLead
    ? getLead(world, purchaseKind, businessId)
    : getLead(world, saleKind, businessId)
  const store = getStoreWithRegion(world, form.storeId)
  const { name: customerName, phone, isImportance, headPortrait }: Customer = form.customerInfo
  const lead = {
    customerName,
    customerPhone: phone,
    isImportant: isImportance,
    avatarUrl: headPortrait,
    customerLevel: getLevelName(form.intentionLevel),
    storeName: store.storeName,
    applyTime,
  }
  const applicant = getNickname(call, applyUserId)
  // The server has different names for the same fields of both kinds.
  const item = isPurchaseLead
    ? { purchaseLeadDefeatItem: { ...lead, code, applyUserName: applicant } }
    : { saleLeadDefeatItem: { ...lead, applyCode: code, applyUsername: applicant } }
  return { ...store, customerName, ...item }
}

/** Returns the to-do for an approval of an order, a price or a return. */
function toOrderTask(call: ApiCall, approval: Approval) {
  const { vin, regionId, regionName, storeId, storeName, ...order } = toOrderOrCarRow(call, approval)
  return {
    regionId,
    regionName,
    storeId,
    storeName,
    vin,
    approvalItem: {
      ...order,
      storeName,
      applyCode: approval.code,
      applyTime: approval.applyTime,
      applyUserName: getNickname(call, approval.applyUserId),
    },
  }
}

/** Converts an approval to a row in the list of to-dos. The fields depend on the type of the approval. */
function toTaskRow(call: ApiCall, approval: Approval): object {
  switch (approval.type) {
    case ApprovalType.ticketDefeat:
      return toTicketTask(call, approval)
    case ApprovalType.purchaseLeadDefeat:
    case ApprovalType.saleLeadDefeat:
      return toLeadTask(call, approval)
    default:
      return toOrderTask(call, approval)
  }
}

addToDos(
  ToDoType.approvals,
  `${service}/v2/approvalBusinesses`,
  call =>
    getPendingApprovals(call).map(approval => {
      const { id, type, status, applyTime } = approval
      return {
        title: approvalKinds[type].title,
        date: applyTime.slice(0, 10),
        row: { ...toTaskRow(call, approval), id, type, status, statusName: '待审批' },
      }
    }),
  { totalInside: true },
)

/** How many approvals of each type wait for the user. */
on.post(`${service}/v1/approvalBusinesses/typeList`, call => {
  const types = getPendingApprovals(call).map(it => it.type)
  return Object.entries(approvalKinds).map(([type, { title }]) => ({
    type,
    title,
    num: types.filter(it => it === type).length,
  }))
})
