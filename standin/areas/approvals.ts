import type { Review } from '@/common/api/types/common'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { toWan } from '../records/amounts'
import {
  approvalKinds,
  getApproval,
  findApprovals,
  submitApproval,
  decideApproval,
  positionName,
  approvalStatusNames,
  findPricing,
  getPendingApprovals,
  type Approval,
  type ApprovalStep,
} from '../records/approvals'
import { getNickname } from '../records/log'
import { findCar, toPurchaseRow, toSaleRow, toOrderCar } from '../records/orderViews'
import { getPurchaseOrder, getSaleOrder } from '../records/orders'
import { getStoreWithRegion, staff } from '../records/institution'
import { getLead, getLevelName, purchaseKind, saleKind } from './leads'
import { addToDos } from './toDos'
import { getTicket, toTicketRow } from './tickets'

const service = 'erp-manage-approval'

/**
 * The order that must be approved. Approvals of prices and of purchase returns contain the car and its store instead.
 */
export function toOrderOrCarRow(call: ApiCall, { type, businessId }: Approval) {
  const { world } = call
  if (type === '01') return toPurchaseRow(world, getPurchaseOrder(call, businessId))
  if (type === '03' || type === '05') return toSaleRow(world, getSaleOrder(call, businessId), false)
  const carId = type === '02' ? findPricing(world, businessId)?.car.id : businessId
  return {
    ...toOrderCar(world, {}, carId),
    ...getStoreWithRegion(world, findCar(world, carId)?.form.storeId),
  }
}

// The approvals of one record

/** Who has decided a step of an approval, and when. */
export const toDecisionFields = (call: ApiCall, step?: ApprovalStep) =>
  step && {
    approvalUsername: getNickname(call, step.userId),
    approvalUserRoleName: positionName(
      call.world,
      call.world.get(staff).find(it => it.id === step.userId)?.positionId ?? 0,
    ),
    approvalUserManageType: step.title.slice(0, 2),
    approvalTime: step.time,
    approvalRemark: step.remark,
  }

const approvalTypeByPath = {
  approvalPurchaseOrders: '01',
  approvalSalePricing: '02',
  approvalSaleOrders: '03',
  approvalPurchaseReturn: '04',
  approvalSaleReturn: '05',
} as const
for (const [path, type] of Object.entries(approvalTypeByPath)) {
  on.post(`${service}/v1/approvalRecords/${path}/{id}`, call =>
    findApprovals(call.world, type, call.params.id).map(approval => ({
      id: approval.id,
      title: approvalKinds[type].title,
      status: approval.status,
      statusName: approvalStatusNames[approval.status - 1],
      applyUsername: getNickname(call, approval.applyUserId),
      applyTime: approval.applyTime,
      applyRemark: approval.applyRemark,
      approvalInfo:
        toDecisionFields(
          call,
          approval.steps.findLast(step => step.status),
        ) ?? null,
    })),
  )
}

on.post(`${service}/v1/approvalBusinesses/apply`, call => {
  const { businessType, businessId, remark } = call.params
  submitApproval(call, businessType, businessId, remark)
})
on.post(`${service}/v1/approvalBusinesses/review`, call => {
  const { id, optype, remark } = call.params
  decideApproval(call, getApproval(call, id), Number(optype) === 1, remark)
})

// Approvals of leads and tickets that end without a deal

interface Defeat {
  type: '06' | '07' | '08'
  /** One of the codes in `DefeatType`. */
  number: 1 | 2 | 3
  /**
   * Paths of the leads or tickets and of their approvals. `list` is the endpoint with the approvals of one record.
   */
  subjects: string
  reviews: string
  list: string
  /** Name of the field with the id of the lead or ticket. */
  key: string
}
const defeats: Defeat[] = [
  {
    ...{ type: '06', number: 1, key: 'purchaseLeadId' },
    subjects: 'erp-manage-opportunity/v1/purchaseLeads',
    reviews: 'erp-manage-opportunity/v1/purchaseLeadDefeat',
    list: 'listByPurchaseLead',
  },
  {
    ...{ type: '08', number: 2, key: 'saleLeadId' },
    subjects: 'erp-manage-opportunity/v1/saleLeads',
    reviews: 'erp-manage-opportunity/v1/saleLeadDefeat',
    list: 'listBySaleLeadId',
  },
  {
    ...{ type: '07', number: 3, key: 'ticketId' },
    subjects: 'erp-manage-ticket/v1/tickets',
    reviews: 'erp-manage-ticket/v1/ticketDefeat',
    list: 'listByTicket',
  },
]
for (const { type, number, subjects, reviews, list, key } of defeats) {
  on.post(`${reviews}/${list}`, call =>
    getPage(
      findApprovals(call.world, type, call.params[key]).map(approval => ({
        ...{ id: approval.id, type: number, typeName: approvalKinds[type].title, status: approval.status },
        statusName: approvalStatusNames[approval.status - 1],
        applyUserName: getNickname(call, approval.applyUserId),
        applyTime: approval.applyTime,
        [number === 3 ? 'defeatReasonName' : 'followupContent']: approval.applyRemark,
      })),
      call.params,
    ),
  )
  on.put(`${reviews}/{id}/review`, call => {
    const { id, status, comments } = call.params
    decideApproval(call, getApproval(call, id), Number(status) === 1, comments)
  })
  // The same decision, sent by the screen of the lead or ticket.
  on.put(`${subjects}/{id}/review`, call => {
    const { result, reviewComments } = call.params as Review
    const [latest] = findApprovals(call.world, type, call.params.id)
    if (!latest) throw new ApiError('A0400', '没有待审核的申请')
    decideApproval(call, latest, Number(result) === 1, reviewComments)
  })
}

// Approvals that wait for the user

/** An approval in the list of to-dos. Its fields depend on the type of the approval. */
function toTaskRow(call: ApiCall, approval: Approval): object {
  const { world } = call
  const { type, businessId, code, applyTime, applyUserId } = approval
  const applicant = getNickname(call, applyUserId)
  if (type === '07') {
    const { drivenDistance, ...ticket } = toTicketRow(world, getTicket(call, businessId))
    const mileage = drivenDistance && toWan(drivenDistance)
    const item = { ...ticket, code, applyTime, applyUserName: applicant, drivenDistance: mileage }
    return { ...getStoreWithRegion(world, ticket.storeId), carName: ticket.carName, ticketDefeatItem: item }
  }
  if (type === '06' || type === '08') {
    const { form } =
      type === '06' ? getLead(world, purchaseKind, businessId) : getLead(world, saleKind, businessId)
    const place = getStoreWithRegion(world, form.storeId)
    const { name: customerName, phone, isImportance, headPortrait } = form.customerInfo
    const customer = {
      ...{ customerName, customerPhone: phone, isImportant: isImportance, avatarUrl: headPortrait },
      ...{ customerLevel: getLevelName(form.intentionLevel), storeName: place.storeName, applyTime },
    }
    return {
      ...{ ...place, customerName },
      ...(type === '06'
        ? { purchaseLeadDefeatItem: { ...customer, code, applyUserName: applicant } }
        : { saleLeadDefeatItem: { ...customer, applyCode: code, applyUsername: applicant } }),
    }
  }
  const { vehicleName, vin, regionId, regionName, storeId, storeName, ...car } = toOrderOrCarRow(
    call,
    approval,
  )
  return {
    ...{ regionId, regionName, storeId, storeName, vin },
    approvalItem: { ...car, vehicleName, storeName, applyCode: code, applyTime, applyUserName: applicant },
  }
}

addToDos(
  6,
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
    ...{ type, title },
    num: types.filter(it => it === type).length,
  }))
})
