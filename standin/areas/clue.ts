import type { ClueForm } from '@/common/api/types/clueManage'
import { on, paged, Refusal, type Call } from '../api'
import { nameOf } from '../records/dictionaries'
import { logEntry, nicknameOf } from '../records/log'
import { heldPerms } from '../records/organisation'
import { keepCustomer, opened, purchaseLeads, type FollowUp, type PurchaseLead } from '../records/trade'
import type { World } from '../world'

const service = 'erp-manage-opportunity/v1'

const levelNames: Record<string, string> = { H: 'H级', A: 'A级', B: 'B级', C: 'C级' }

/** A follow-up as the record's tab and its head show it. */
export const followUpRow = (call: Call, it: FollowUp) => ({
  createTime: it.createTime,
  follower: nicknameOf(call, it.followerId),
  phoneNumber: '13800138000',
  statusName: ['跟进中', '战败', '成交'][it.status - 1],
  isToShopName: Number(it.isToShop) ? '是' : '否',
  intentionLevel: levelNames[String(it.intentionLevel)],
  actualFollowupTime: it.actualFollowupTime,
  nextFollowupTime: it.nextFollowupTime,
  content: it.content,
  picUrls: it.picUrls.map(({ url }) => url),
})

/** Days until the next follow-up, and how far a record has come. */
export function progress({ followUps, status }: Pick<PurchaseLead, 'followUps' | 'status'>, steps: string[]) {
  const nextFollowupTime = status === 1 ? followUps[0]?.nextFollowupTime : ''
  const midnight = new Date().setHours(0, 0, 0, 0)
  const reached = status === 3 ? steps.length : followUps.length ? 2 : 1
  return {
    nextFollowupTime,
    nextFollowupRemainDay: nextFollowupTime
      ? Math.round((new Date(`${nextFollowupTime}T00:00`).getTime() - midnight) / 86_400_000)
      : null,
    statusList: steps.map((label, at) => ({ label, active: at < reached })),
  }
}

function leadOf(world: World, id: unknown): PurchaseLead {
  const lead = world.of(purchaseLeads).find(it => it.id === Number(id))
  if (!lead) throw new Refusal('A0400', '线索不存在')
  return lead
}

on.get(`${service}/purchaseLeads/{id}`, call => {
  const lead = leadOf(call.world, call.params.id)
  const { form } = lead
  const codes = 'followup distribute edit delete'.split(' ').map(it => `purchase_lead:${it}`)
  return {
    ...form,
    ...progress(lead, ['新增', '跟进', '评估']),
    id: lead.id,
    title: `${form.customerInfo.name ?? ''}的采购线索`,
    purchaseLeadSn: lead.sn,
    createTime: lead.createTime,
    creator: lead.creator,
    sourceName: nameOf('XSLY', form.source),
    carTypeName: nameOf('CLLX', form.carType),
    brandModel: form.brandName ? `${form.brandName}${form.seriesName}` : '',
    carBodyName: nameOf('YS', form.carBodyColor),
    expectedPrice: form.expectedPrice ? Number(form.expectedPrice) / 10000 : null,
    latestFollowupRecord: lead.followUps[0] && followUpRow(call, lead.followUps[0]),
    perms: lead.status === 1 ? heldPerms(call.world, call.userId, codes) : [],
  }
})
on.get(`${service}/purchaseLeads/{id}/formDetail`, ({ world, params }) => leadOf(world, params.id).form)

on.post(`${service}/purchaseLeads/save`, call => {
  const form = call.params as ClueForm
  const { id: customerId } = keepCustomer(call.world, form.customerInfo)
  form.customerInfo.id = customerId
  if (form.id) {
    const lead = leadOf(call.world, form.id)
    lead.form = form
    lead.logs.unshift(logEntry(call, '编辑需求'))
    return lead.id
  }
  const lead = opened(call, 'CX', form)
  call.world.of(purchaseLeads).unshift(lead)
  return lead.id
})
on.delete(`${service}/purchaseLeads/{id}`, ({ world, params }) => {
  const leads = world.of(purchaseLeads)
  leads.splice(leads.indexOf(leadOf(world, params.id)), 1)
})

on.get(`${service}/purchaseLeadFollowups/pageList`, call =>
  paged(
    leadOf(call.world, call.params.purchaseLeadId).followUps.map(it => followUpRow(call, it)),
    call.params,
  ),
)
on.get(`${service}/purchaseLeadLogs/pageList`, ({ world, params }) =>
  paged(leadOf(world, params.purchaseLeadId).logs, params),
)
on.post(`${service}/purchaseLeadDefeat/listByPurchaseLead`, ({ world, params }) =>
  paged(
    leadOf(world, params.purchaseLeadId).defeats.map(it => ({
      id: it.id,
      type: 1,
      typeName: '采购线索战败审批',
      status: it.status,
      statusName: ['审批中', '已通过', '已驳回'][it.status - 1],
      applyUserName: it.applyUser,
      applyTime: it.applyTime,
      followupContent: it.reason,
    })),
    params,
  ),
)
