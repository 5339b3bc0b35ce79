import { ApprovalStatus, ApprovalType } from '@/common/api/types/approvalManage'
import { FollowUpStatus } from '@/common/api/types/common'
import { findRoute, on, type ApiCall } from '../api'
import {
  getApproval,
  canDecide,
  getDeciders,
  getPositionName,
  getCurrentStep,
  findPricing,
  approvalStatusNames,
  type Approval,
  type ApprovalStep,
} from '../records/approvals'
import { toCarRow } from '../records/carViews'
import { getEntryName } from '../records/dictionaries'
import { getNickname } from '../records/log'
import { getPurchaseOrder, purchaseOrders } from '../records/orders'
import { tickets } from '../records/tickets'
import { defeatKinds, toDecisionFields, type DefeatKind } from './approvals'
import { getLevelName } from './leads'

/** Returns the response of another endpoint. So an approval shows the same data as the screen of the order or car. */
function getFromEndpoint(call: ApiCall, path: string): Record<string, any> {
  const { handle, fields } = findRoute('GET', path)!
  return handle({ ...call, params: fields }) as Record<string, any>
}

/**
 * Returns the steps for the progress bar of an approval: the application, each decision, and the end. A step is active
 * once it has been done.
 */
const toProgressBar = ({ steps, status }: Approval) => [
  { label: '提交申请', active: true },
  ...steps.map(step => ({ label: step.title, active: !!step.status })),
  { label: '审批完成', active: status === ApprovalStatus.approved },
]

// Approvals of orders, prices and returns

/** Returns the data of a purchase order that the user sees before they approve it. */
function getPurchaseOrderData(call: ApiCall, orderId: number) {
  const order = getFromEndpoint(call, `erp-manage-order/purchaseOrder/app/getDetails/${orderId}`)
  const { ticketId } = getPurchaseOrder(call, orderId)
  const ticket = call.world.get(tickets).find(it => it.id === ticketId)
  return { ...order, purchaseOrderCode: order.code, valuationPrice: ticket?.valuationPrice }
}

/** Returns the data that the user sees before they approve the new prices of a car. */
function getPricingData(call: ApiCall, pricingId: number) {
  const { car, pricing } = findPricing(call.world, pricingId)!
  const { name: vehicleName, ...row } = toCarRow(call.world, car)
  const pricingPath = `erp-manage-vehicle/salePricing/getSalePricing/${car.id}`
  const { sameCarStatInfo } = getFromEndpoint(call, pricingPath)
  return {
    ...row,
    ...sameCarStatInfo,
    ...pricing,
    vehicleId: car.id,
    vehicleName,
    suggestedSellingTypeName: ['零售', '批售'][pricing.suggestedSellingType],
    provinceId: row.storeArea.provinceId,
    cityId: row.storeArea.cityId,
  }
}

/** Returns the data of a sales order that the user sees before they approve it. */
function getSaleOrderData(call: ApiCall, orderId: number) {
  const order = getFromEndpoint(call, `erp-manage-order/v1/saleOrders/${orderId}`)
  const saleTypeName = getEntryName('XSFS', order.saleType)
  return { ...order, saleTypeName, saleOrderId: orderId, saleOrderCode: order.code }
}

/**
 * Returns the data that the user sees before they approve that the dealer returns a car to its seller. If there is a
 * purchase order, its fields replace fields of the return. So the result also has the whole return in the field
 * `purchaseReturnInfo`.
 */
function getPurchaseReturnData(call: ApiCall, carId: number) {
  const order = call.world.get(purchaseOrders).find(it => it.carId === carId)
  const returnPath = `erp-manage-vehicle/purchaseReturn/app/getDetails/${carId}`
  const purchaseReturnInfo = getFromEndpoint(call, returnPath)
  return { ...purchaseReturnInfo, ...(order && getPurchaseOrderData(call, order.id)), purchaseReturnInfo }
}

/** Returns the data that the user sees before they approve that a buyer returns a car. */
function getSaleReturnData(call: ApiCall, orderId: number) {
  const vehicleSaleReturnDTO = getFromEndpoint(call, `erp-manage-vehicle/saleReturn/vehicle/${orderId}`)
  // The remark of the return replaces the remark of the order.
  return { ...getSaleOrderData(call, orderId), remark: vehicleSaleReturnDTO.remark, vehicleSaleReturnDTO }
}

/** The functions that load the order, price or return to approve, by the type of the approval. */
const dataGetters = {
  [ApprovalType.purchaseOrder]: getPurchaseOrderData,
  [ApprovalType.salePrice]: getPricingData,
  [ApprovalType.saleOrder]: getSaleOrderData,
  [ApprovalType.purchaseReturn]: getPurchaseReturnData,
  [ApprovalType.saleReturn]: getSaleReturnData,
}

/** The status of a step that must wait for an earlier step. All other steps have a code of `ApprovalStatus`. */
const stepNotStarted = 0

/** Returns the status of a step. Only the first step without a decision is pending. */
function getStepStatus(approval: Approval, step: ApprovalStep) {
  if (step.status) return step.status
  return step === getCurrentStep(approval) ? ApprovalStatus.pending : stepNotStarted
}

/** Converts a step of an approval to a row, which contains who can decide, or who has decided and when. */
function toStepRow(call: ApiCall, approval: Approval, step: ApprovalStep) {
  const status = getStepStatus(approval, step)
  const deciders = getDeciders(call.world, approval, step)
  return {
    title: step.title,
    desc: getPositionName(call.world, step.positionId),
    status,
    statusName: status === stepNotStarted ? '未开始' : approvalStatusNames[status - 1],
    ...(step.status && toDecisionFields(call, step)),
    roleNames: getPositionName(call.world, step.positionId),
    users: deciders.map(({ nickname }) => ({ username: nickname })),
  }
}

/** Returns an approval with all its steps. `data` is the order, price or return that must be approved. */
const toApprovalProcess = (call: ApiCall, approval: Approval, data: Record<string, unknown>) => ({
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
  approvalInfos: approval.steps.map(step => toStepRow(call, approval, step)),
  ccInfo: { roleNames: '财务' },
})

/** Returns the requested approval, and the data of the order, price or return that must be approved. */
function getApprovalWithData(call: ApiCall) {
  const approval = getApproval(call, call.params.id)
  const getData = dataGetters[approval.type as keyof typeof dataGetters]
  return { approval, data: getData(call, approval.businessId) }
}

const service = 'erp-manage-approval/v1/approvalBusinesses/{id}'
on.get(`${service}/processDetail`, call => {
  const { approval, data } = getApprovalWithData(call)
  return toApprovalProcess(call, approval, data)
})
for (const kind of ['purchaseOrder', 'purchaseReturn', 'salePricing', 'saleOrder', 'saleReturn']) {
  on.get(`${service}/${kind}ApprovalDetail`, call => {
    const { approval, data } = getApprovalWithData(call)
    const approvalProcessDetail = toApprovalProcess(call, approval, data)
    const { applyTime, applyCode, applyRemark, applyName } = approvalProcessDetail.applyInfo
    return {
      ...data,
      applyTime,
      applyCode,
      applyRemark,
      applyUsername: applyName,
      approvalProcessDetail,
      statusList: toProgressBar(approval),
      isShowReviewBtn: canDecide(call, approval),
    }
  })
}

// Approvals of leads and tickets that end without a deal

/** Returns the details of an approval to end a lead or ticket without a deal. */
function getDefeatDetail(call: ApiCall, { idField, getRecord, recordPath, reviewPerm }: DefeatKind) {
  const approval = getApproval(call, call.params.id)
  const { id, code, status, applyTime, applyUserId, applyRemark, steps } = approval
  const { id: recordId, followUps } = getRecord(call, approval.businessId)
  const record = getFromEndpoint(call, `${recordPath}/${recordId}`)
  const { name, phone, headPortrait, isImportance } = record.customerInfo ?? {}
  const finalFollowUp = followUps.find(it => it.status === FollowUpStatus.defeat)
  const lastDecision = steps.findLast(it => it.status)
  return {
    ...record,
    id,
    [idField]: recordId,
    code,
    status,
    applyTime,
    applyUserName: getNickname(call, applyUserId),
    statusName: approvalStatusNames[status - 1],
    statusList: toProgressBar(approval),
    customerName: name,
    customerPhone: phone,
    avatarUrl: headPortrait,
    isImportant: isImportance,
    customerLevel: getLevelName(record.intentionLevel),
    followupTypeName: getEntryName('GJLX', finalFollowUp?.followupType),
    followupContent: finalFollowUp?.content,
    followupPicUrls: finalFollowUp?.picUrls.map(({ url }) => url),
    defeatReasonName: applyRemark,
    carBodyColorName: record.carBodyName,
    // Tickets have the mileage in km, their approvals in 万公里.
    drivenDistance: record.drivenDistance && record.drivenDistance / 10000,
    reviewUserName: lastDecision && getNickname(call, lastDecision.userId),
    reviewTime: lastDecision?.time,
    reviewComment: lastDecision?.remark,
    perms: canDecide(call, approval) ? [reviewPerm] : [],
  }
}
for (const kind of defeatKinds) {
  on.get(`${kind.approvalPath}/{id}`, call => getDefeatDetail(call, kind))
  on.get(`${kind.approvalPath}/simpleDetail/{id}`, call => getDefeatDetail(call, kind))
}
