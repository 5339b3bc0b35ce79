import type { ApprovalType } from '@/common/api/types/approvalManage'
import { findRoute, on, type ApiCall } from '../api'
import {
  getApproval,
  canDecide,
  getDeciders,
  positionName,
  getCurrentStep,
  findPricing,
  approvalStatusNames,
  type Approval,
} from '../records/approvals'
import { toCarRow } from '../records/carViews'
import { getEntryName } from '../records/dictionaries'
import { getNickname } from '../records/log'
import { getPurchaseOrder, purchaseOrders } from '../records/orders'
import { tickets } from '../records/tickets'
import { toDecisionFields } from './approvals'
import { getLead, getLevelName, purchaseKind, saleKind } from './leads'
import { getTicket } from './tickets'

/** Returns the data of another endpoint, so that an approval shows the same as the screen of its record. */
function getFromEndpoint(call: ApiCall, path: string): Record<string, any> {
  const { answer, fields } = findRoute('GET', path)!
  return answer({ ...call, params: fields }) as Record<string, any>
}

/** The progress bar of an approval: the application, each decision, and the end. */
const toProgressBar = ({ steps, status }: Approval) => [
  { label: '提交申请', active: true },
  ...steps.map(({ title, status }) => ({ label: title, active: !!status })),
  { label: '审批完成', active: status === 2 },
]

// Approvals of orders, prices and returns

function getPurchaseOrderData(call: ApiCall, orderId: number) {
  const order = getFromEndpoint(call, `erp-manage-order/purchaseOrder/app/getDetails/${orderId}`)
  const { ticketId } = getPurchaseOrder(call, orderId)
  const ticket = call.world.get(tickets).find(it => it.id === ticketId)
  return { ...order, purchaseOrderCode: order.code, valuationPrice: ticket?.valuationPrice }
}

function getSaleOrderData(call: ApiCall, orderId: number) {
  const order = getFromEndpoint(call, `erp-manage-order/v1/saleOrders/${orderId}`)
  const saleTypeName = getEntryName('XSFS', order.saleType)
  return { ...order, saleTypeName, saleOrderId: orderId, saleOrderCode: order.code }
}

/** Returns the data of what must be approved, by the type of the approval. */
const dataGetters = {
  '01': getPurchaseOrderData,
  '02'(call: ApiCall, pricingId: number) {
    const { car, pricing } = findPricing(call.world, pricingId)!
    const { name: vehicleName, ...row } = toCarRow(call.world, car)
    const { sameCarStatInfo } = getFromEndpoint(
      call,
      `erp-manage-vehicle/salePricing/getSalePricing/${car.id}`,
    )
    return {
      ...{ ...row, ...sameCarStatInfo, ...pricing, vehicleId: car.id, vehicleName },
      suggestedSellingTypeName: ['零售', '批售'][pricing.suggestedSellingType],
      ...{ provinceId: row.storeArea.provinceId, cityId: row.storeArea.cityId },
    }
  },
  '03': getSaleOrderData,
  '04'(call: ApiCall, carId: number) {
    const order = call.world.get(purchaseOrders).find(it => it.carId === carId)
    const purchaseReturnInfo = getFromEndpoint(
      call,
      `erp-manage-vehicle/purchaseReturn/app/getDetails/${carId}`,
    )
    return { ...purchaseReturnInfo, ...(order && getPurchaseOrderData(call, order.id)), purchaseReturnInfo }
  },
  '05'(call: ApiCall, orderId: number) {
    const vehicleSaleReturnDTO = getFromEndpoint(call, `erp-manage-vehicle/saleReturn/vehicle/${orderId}`)
    return { ...getSaleOrderData(call, orderId), remark: vehicleSaleReturnDTO.remark, vehicleSaleReturnDTO }
  },
} satisfies Partial<Record<ApprovalType, (call: ApiCall, id: number) => object>>

/** The application for an approval and all steps: who has decided, and who can decide. */
function toApprovalProcess(call: ApiCall, approval: Approval, data: Record<string, unknown>) {
  return {
    type: approval.type,
    status: approval.status,
    statusName: approvalStatusNames[approval.status - 1],
    applyInfo: {
      ...data,
      applyName: getNickname(call, approval.applyUserId),
      applyTime: approval.applyTime,
      applyCode: approval.code,
      applyRemark: approval.applyRemark,
    },
    approvalInfos: approval.steps.map(step => {
      const status = step.status ?? (step === getCurrentStep(approval) ? 1 : 0)
      return {
        ...{ title: step.title, desc: positionName(call.world, step.positionId), status },
        statusName: status ? approvalStatusNames[status - 1] : '未开始',
        ...(step.status && toDecisionFields(call, step)),
        roleNames: positionName(call.world, step.positionId),
        users: getDeciders(call.world, approval, step).map(({ nickname: username }) => ({ username })),
      }
    }),
    ccInfo: { roleNames: '财务' },
  }
}

function getApprovalWithData(call: ApiCall) {
  const approval = getApproval(call, call.params.id)
  const document = dataGetters[approval.type as keyof typeof dataGetters](call, approval.businessId)
  return { approval, document }
}

const service = 'erp-manage-approval/v1/approvalBusinesses/{id}'
on.get(`${service}/processDetail`, call => {
  const { approval, document } = getApprovalWithData(call)
  return toApprovalProcess(call, approval, document)
})
for (const kind of ['purchaseOrder', 'purchaseReturn', 'salePricing', 'saleOrder', 'saleReturn']) {
  on.get(`${service}/${kind}ApprovalDetail`, call => {
    const { approval, document } = getApprovalWithData(call)
    const approvalProcessDetail = toApprovalProcess(call, approval, document)
    const { applyTime, applyCode, applyRemark, applyName } = approvalProcessDetail.applyInfo
    return {
      ...document,
      ...{ applyTime, applyCode, applyRemark, applyUsername: applyName, approvalProcessDetail },
      statusList: toProgressBar(approval),
      isShowReviewBtn: canDecide(call, approval),
    }
  })
}

// Approvals of leads and tickets that end without a deal

const defeats = [
  {
    ...{ key: 'purchaseLeadId', perm: 'purchase_lead:evaluate' },
    recordOf: ({ world }: ApiCall, id: number) => getLead(world, purchaseKind, id),
    subjects: 'erp-manage-opportunity/v1/purchaseLeads',
    reviews: 'erp-manage-opportunity/v1/purchaseLeadDefeat',
  },
  {
    ...{ key: 'saleLeadId', perm: 'sale_lead:evaluate' },
    recordOf: ({ world }: ApiCall, id: number) => getLead(world, saleKind, id),
    subjects: 'erp-manage-opportunity/v1/saleLeads',
    reviews: 'erp-manage-opportunity/v1/saleLeadDefeat',
  },
  {
    ...{ key: 'ticketId', perm: 'ticket:review' },
    recordOf: getTicket,
    subjects: 'erp-manage-ticket/v1/tickets',
    reviews: 'erp-manage-ticket/v1/ticketDefeat',
  },
]
for (const { key, perm, recordOf, subjects, reviews } of defeats) {
  const detail = (call: ApiCall) => {
    const approval = getApproval(call, call.params.id)
    const { id, code, status, applyTime, applyUserId, applyRemark, businessId, steps } = approval
    const record = recordOf(call, businessId)
    const subject = getFromEndpoint(call, `${subjects}/${record.id}`)
    const { name, phone, headPortrait, isImportance } = subject.customerInfo ?? {}
    const defeatFollowUp = record.followUps.find(it => it.status === 2)
    const lastDecision = steps.findLast(it => it.status)
    return {
      ...subject,
      ...{ id, [key]: record.id, code, status, applyTime, applyUserName: getNickname(call, applyUserId) },
      ...{ statusName: approvalStatusNames[status - 1], statusList: toProgressBar(approval) },
      ...{ customerName: name, customerPhone: phone, avatarUrl: headPortrait, isImportant: isImportance },
      customerLevel: getLevelName(subject.intentionLevel),
      followupTypeName: getEntryName('GJLX', defeatFollowUp?.followupType),
      followupContent: defeatFollowUp?.content,
      followupPicUrls: defeatFollowUp?.picUrls.map(({ url }) => url),
      defeatReasonName: applyRemark,
      carBodyColorName: subject.carBodyName,
      // Tickets have the mileage in km, their approvals in 万公里.
      drivenDistance: subject.drivenDistance && subject.drivenDistance / 10000,
      reviewUserName: lastDecision && getNickname(call, lastDecision.userId),
      reviewTime: lastDecision?.time,
      reviewComment: lastDecision?.remark,
      perms: canDecide(call, approval) ? [perm] : [],
    }
  }
  on.get(`${reviews}/{id}`, detail)
  on.get(`${reviews}/simpleDetail/{id}`, detail)
}
