import type { ApprovalType } from '@/common/api/types/approvalManage'
import { findRoute, on, type Call } from '../api'
import {
  approvalOf,
  canDecide,
  decidersOf,
  positionName,
  presentStep,
  pricingOf,
  statusNames,
  type Approval,
} from '../records/approvals'
import { carRow } from '../records/carViews'
import { nameOf } from '../records/dictionaries'
import { nicknameOf } from '../records/log'
import { purchaseOrderOf, purchaseOrders } from '../records/orders'
import { tickets } from '../records/tickets'
import { stepRow } from './approvals'
import { leadOf, levelName, purchaseKind, saleKind } from './clue'
import { ticketOf } from './workOrder'

/** What another endpoint says of the record that an approval is about. */
function recordAt(call: Call, path: string): Record<string, any> {
  const { answer, fields } = findRoute('GET', path)!
  return answer({ ...call, params: fields }) as Record<string, any>
}

/** How far it is: applied for, and decided step by step. */
const stepsOf = ({ steps, status }: Approval) => [
  { label: '提交申请', active: true },
  ...steps.map(({ title, status }) => ({ label: title, active: !!status })),
  { label: '审批完成', active: status === 2 },
]

// Documents

function purchase(call: Call, orderId: number) {
  const order = recordAt(call, `erp-manage-order/purchaseOrder/app/getDetails/${orderId}`)
  const { ticketId } = purchaseOrderOf(call, orderId)
  const ticket = call.world.of(tickets).find(it => it.id === ticketId)
  return { ...order, purchaseOrderCode: order.code, valuationPrice: ticket?.valuationPrice }
}

function sale(call: Call, orderId: number) {
  const order = recordAt(call, `erp-manage-order/v1/saleOrders/${orderId}`)
  const saleTypeName = nameOf('XSFS', order.saleType)
  return { ...order, saleTypeName, saleOrderId: orderId, saleOrderCode: order.code }
}

const documents = {
  '01': purchase,
  '02'(call: Call, pricingId: number) {
    const { car, pricing } = pricingOf(call.world, pricingId)!
    const { name: vehicleName, ...row } = carRow(call.world, car)
    const { sameCarStatInfo } = recordAt(call, `erp-manage-vehicle/salePricing/getSalePricing/${car.id}`)
    return {
      ...{ ...row, ...sameCarStatInfo, ...pricing, vehicleId: car.id, vehicleName },
      suggestedSellingTypeName: ['零售', '批售'][pricing.suggestedSellingType],
      ...{ provinceId: row.storeArea.provinceId, cityId: row.storeArea.cityId },
    }
  },
  '03': sale,
  '04'(call: Call, carId: number) {
    const order = call.world.of(purchaseOrders).find(it => it.carId === carId)
    const purchaseReturnInfo = recordAt(call, `erp-manage-vehicle/purchaseReturn/app/getDetails/${carId}`)
    return { ...purchaseReturnInfo, ...(order && purchase(call, order.id)), purchaseReturnInfo }
  },
  '05'(call: Call, orderId: number) {
    const vehicleSaleReturnDTO = recordAt(call, `erp-manage-vehicle/saleReturn/vehicle/${orderId}`)
    return { ...sale(call, orderId), remark: vehicleSaleReturnDTO.remark, vehicleSaleReturnDTO }
  },
} satisfies Partial<Record<ApprovalType, (call: Call, id: number) => object>>

/** Who asked for what, who has decided and who may, step by step. */
function processOf(call: Call, approval: Approval, document: Record<string, unknown>) {
  return {
    type: approval.type,
    status: approval.status,
    statusName: statusNames[approval.status - 1],
    applyInfo: {
      ...document,
      applyName: nicknameOf(call, approval.applyUserId),
      applyTime: approval.applyTime,
      applyCode: approval.code,
      applyRemark: approval.applyRemark,
    },
    approvalInfos: approval.steps.map(step => {
      const status = step.status ?? (step === presentStep(approval) ? 1 : 0)
      return {
        ...{ title: step.title, desc: positionName(call.world, step.positionId), status },
        statusName: status ? statusNames[status - 1] : '未开始',
        ...(step.status && stepRow(call, step)),
        roleNames: positionName(call.world, step.positionId),
        users: decidersOf(call.world, approval, step).map(({ nickname: username }) => ({ username })),
      }
    }),
    ccInfo: { roleNames: '财务' },
  }
}

function documentOf(call: Call) {
  const approval = approvalOf(call, call.params.id)
  const document = documents[approval.type as keyof typeof documents](call, approval.businessId)
  return { approval, document }
}

const service = 'erp-manage-approval/v1/approvalBusinesses/{id}'
on.get(`${service}/processDetail`, call => {
  const { approval, document } = documentOf(call)
  return processOf(call, approval, document)
})
for (const kind of ['purchaseOrder', 'purchaseReturn', 'salePricing', 'saleOrder', 'saleReturn']) {
  on.get(`${service}/${kind}ApprovalDetail`, call => {
    const { approval, document } = documentOf(call)
    const approvalProcessDetail = processOf(call, approval, document)
    const { applyTime, applyCode, applyRemark, applyName } = approvalProcessDetail.applyInfo
    return {
      ...document,
      ...{ applyTime, applyCode, applyRemark, applyUsername: applyName, approvalProcessDetail },
      statusList: stepsOf(approval),
      isShowReviewBtn: canDecide(call, approval),
    }
  })
}

// Leads and work orders to be given up

const defeats = [
  {
    ...{ key: 'purchaseLeadId', perm: 'purchase_lead:evaluate' },
    recordOf: ({ world }: Call, id: number) => leadOf(world, purchaseKind, id),
    subjects: 'erp-manage-opportunity/v1/purchaseLeads',
    reviews: 'erp-manage-opportunity/v1/purchaseLeadDefeat',
  },
  {
    ...{ key: 'saleLeadId', perm: 'sale_lead:evaluate' },
    recordOf: ({ world }: Call, id: number) => leadOf(world, saleKind, id),
    subjects: 'erp-manage-opportunity/v1/saleLeads',
    reviews: 'erp-manage-opportunity/v1/saleLeadDefeat',
  },
  {
    ...{ key: 'ticketId', perm: 'ticket:review' },
    recordOf: ticketOf,
    subjects: 'erp-manage-ticket/v1/tickets',
    reviews: 'erp-manage-ticket/v1/ticketDefeat',
  },
]
for (const { key, perm, recordOf, subjects, reviews } of defeats) {
  const detail = (call: Call) => {
    const approval = approvalOf(call, call.params.id)
    const { id, code, status, applyTime, applyUserId, applyRemark, businessId, steps } = approval
    const record = recordOf(call, businessId)
    const subject = recordAt(call, `${subjects}/${record.id}`)
    const { name, phone, headPortrait, isImportance } = subject.customerInfo ?? {}
    const asked = record.followUps.find(it => it.status === 2)
    const decided = steps.findLast(it => it.status)
    return {
      ...subject,
      ...{ id, [key]: record.id, code, status, applyTime, applyUserName: nicknameOf(call, applyUserId) },
      ...{ statusName: statusNames[status - 1], statusList: stepsOf(approval) },
      ...{ customerName: name, customerPhone: phone, avatarUrl: headPortrait, isImportant: isImportance },
      customerLevel: levelName(subject.intentionLevel),
      followupTypeName: nameOf('GJLX', asked?.followupType),
      followupContent: asked?.content,
      followupPicUrls: asked?.picUrls.map(({ url }) => url),
      defeatReasonName: applyRemark,
      carBodyColorName: subject.carBodyName,
      // Work orders say it in km, reviews in 万公里.
      drivenDistance: subject.drivenDistance && subject.drivenDistance / 10000,
      reviewUserName: decided && nicknameOf(call, decided.userId),
      reviewTime: decided?.time,
      reviewComment: decided?.remark,
      perms: canDecide(call, approval) ? [perm] : [],
    }
  }
  on.get(`${reviews}/{id}`, detail)
  on.get(`${reviews}/simpleDetail/{id}`, detail)
}
