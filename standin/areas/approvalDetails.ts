import type { ApprovalType } from '@/common/api/types/approvalManage'
import { findRoute, on, Refusal, type Call } from '../api'
import { approvals, type Approval } from '../records/approvals'
import { nameOf } from '../records/dictionaries'
import { logEntry, nicknameOf, now } from '../records/log'
import {
  purchaseLeads,
  purchaseOrders,
  saleLeads,
  tickets,
  type Defeat,
  type Followed,
} from '../records/trade'
import { purchaseOrderOf } from './order'

const statusNames = ['审批中', '已通过', '已驳回']

/** What another endpoint says of the record that an approval is about. */
function recordAt(call: Call, path: string): Record<string, any> {
  const { answer, fields } = findRoute('GET', path)!
  return answer({ ...call, params: fields }) as Record<string, any>
}

/** How far it is: applied for, and decided. */
const stepsOf = (status: number) => [
  { label: '提交申请', active: true },
  { label: '门店审批', active: status > 1 },
  { label: '审批完成', active: status > 1 },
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
  '03': sale,
  '04'(call: Call, carId: number) {
    const order = call.world.of(purchaseOrders).find(it => it.carId === carId)
    const purchaseReturnInfo = recordAt(call, `erp-manage-vehicle/purchaseReturn/app/getDetails/${carId}`)
    return { ...purchaseReturnInfo, ...(order && purchase(call, order.id)), purchaseReturnInfo }
  },
  '05': (call: Call, orderId: number) => ({
    ...sale(call, orderId),
    vehicleSaleReturnDTO: recordAt(call, `erp-manage-vehicle/saleReturn/vehicle/${orderId}`),
  }),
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
      applyCode: `SP${approval.id}`,
      applyRemark: approval.applyRemark,
    },
    approvalInfos: [
      {
        title: '门店审批',
        desc: '总经理',
        status: approval.status,
        statusName: statusNames[approval.status - 1],
        approvalTime: approval.approvalTime,
        approvalUsername: approval.approverId && nicknameOf(call, approval.approverId),
        approvalUserRoleName: '总经理',
        approvalUserManageType: '集团',
        approvalRemark: approval.approvalRemark,
        roleNames: '总经理',
      },
    ],
    ccInfo: { roleNames: '财务' },
  }
}

function documentOf(call: Call) {
  const approval = call.world.of(approvals).find(it => it.id === Number(call.params.id))
  if (!approval) throw new Refusal('A0400', '审批不存在')
  const document = documents[approval.type as keyof typeof documents](call, approval.businessId)
  return { approval, document }
}

const service = 'erp-manage-approval/v1/approvalBusinesses/{id}'
on.get(`${service}/processDetail`, call => {
  const { approval, document } = documentOf(call)
  return processOf(call, approval, document)
})
for (const kind of ['purchaseOrder', 'purchaseReturn', 'saleOrder', 'saleReturn']) {
  on.get(`${service}/${kind}ApprovalDetail`, call => {
    const { approval, document } = documentOf(call)
    const approvalProcessDetail = processOf(call, approval, document)
    const { applyTime, applyCode, applyRemark, applyName } = approvalProcessDetail.applyInfo
    return {
      ...document,
      ...{ applyTime, applyCode, applyRemark, applyUsername: applyName, approvalProcessDetail },
      statusList: stepsOf(approval.status),
      isShowReviewBtn: approval.status === 1,
    }
  })
}

// Leads and work orders to be given up

type Reviewed = Defeat & { reviewer?: string; reviewTime?: string }
const defeats = [
  {
    ...{ key: 'purchaseLeadId', perm: 'purchase_lead:evaluate', records: purchaseLeads },
    subjects: 'erp-manage-opportunity/v1/purchaseLeads',
    reviews: 'erp-manage-opportunity/v1/purchaseLeadDefeat',
  },
  {
    ...{ key: 'saleLeadId', perm: 'sale_lead:evaluate', records: saleLeads },
    subjects: 'erp-manage-opportunity/v1/saleLeads',
    reviews: 'erp-manage-opportunity/v1/saleLeadDefeat',
  },
  {
    ...{ key: 'ticketId', perm: 'ticket:review', records: tickets },
    subjects: 'erp-manage-ticket/v1/tickets',
    reviews: 'erp-manage-ticket/v1/ticketDefeat',
  },
]
for (const { key, perm, records, subjects, reviews } of defeats) {
  const find = ({ world, params }: Call) => {
    for (const record of world.of<Followed<unknown>[]>(records)) {
      const defeat = record.defeats.find(it => it.id === Number(params.id))
      if (defeat) return { record, defeat }
    }
    throw new Refusal('A0400', '审批不存在')
  }
  const detail = (call: Call) => {
    const { record, defeat } = find(call)
    const { status, applyTime, applyUser, reason, comment } = defeat
    const subject = recordAt(call, `${subjects}/${record.id}`)
    const { name, phone, headPortrait, isImportance } = subject.customerInfo ?? {}
    const asked = record.followUps.find(it => it.status === 2)
    return {
      ...subject,
      ...{ id: defeat.id, [key]: record.id, code: `SP${defeat.id}`, status, applyTime },
      ...{ statusName: statusNames[status - 1], statusList: stepsOf(status), applyUserName: applyUser },
      ...{ customerName: name, customerPhone: phone, avatarUrl: headPortrait, isImportant: isImportance },
      customerLevel: subject.intentionLevel,
      followupTypeName: nameOf('GJLX', asked?.followupType),
      followupContent: asked?.content,
      followupPicUrls: asked?.picUrls.map(({ url }) => url),
      defeatReasonName: reason,
      carBodyColorName: subject.carBodyName,
      // Work orders say it in km, reviews in 万公里.
      drivenDistance: subject.drivenDistance && subject.drivenDistance / 10000,
      reviewUserName: (defeat as Reviewed).reviewer,
      reviewTime: (defeat as Reviewed).reviewTime,
      reviewComment: comment,
      perms: status === 1 ? [perm] : [],
    }
  }
  on.get(`${reviews}/{id}`, detail)
  on.get(`${reviews}/simpleDetail/{id}`, detail)
  on.put(`${reviews}/{id}/review`, call => {
    const { record, defeat } = find(call)
    if (defeat.status !== 1) throw new Refusal('A0400', '该审批已处理')
    const isGranted = Number(call.params.status) === 1
    const comment = call.params.comments
    const reviewed = { reviewer: nicknameOf(call), reviewTime: now() }
    Object.assign(defeat, { status: isGranted ? 2 : 3, comment, ...reviewed })
    record.status = isGranted ? 4 : 1
    record.logs.unshift(logEntry(call, `战败审批${statusNames[isGranted ? 1 : 2]}`))
  })
}
