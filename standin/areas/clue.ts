import type {
  ClueForm,
  PurchaseFollowUpForm,
  SaleClueForm,
  SaleFollowUpForm,
} from '@/common/api/types/clueManage'
import { on, paged, Refusal, type Call } from '../api'
import { applyQuery } from '../listQuery'
import { inWan } from '../records/amounts'
import { askFor } from '../records/approvals'
import { cars } from '../records/cars'
import { carRow } from '../records/carViews'
import { keepCustomer } from '../records/customers'
import { dictionaries, nameOf } from '../records/dictionaries'
import { opened, type Followed, type FollowUp } from '../records/followed'
import { whole } from '../records/forms'
import { budgetOf, purchaseLeads, saleLeads } from '../records/leads'
import { addListType, choices, field, options } from '../records/listViews'
import { logEntry, nicknameOf, now } from '../records/log'
import { heldPerms, regions, staff, stores } from '../records/organisation'
import { orderFromLead, ticketFromLead } from '../records/trade'
import type { Kind, World } from '../world'

const service = 'erp-manage-opportunity/v1'

const levelNames: Record<string, string> = { H: 'H级', A: 'A级', B: 'B级', C: 'C级' }
const levels = Object.entries(levelNames).map(([value, label]) => ({ value, label }))
export const levelName = (code: unknown) => levelNames[String(code)]

/** A follow-up as the record's tab and its head show it. */
export const followUpRow = (call: Call, it: FollowUp, statusNames = ['跟进中', '战败', '成交']) => ({
  createTime: it.createTime,
  follower: nicknameOf(call, it.followerId),
  phoneNumber: call.world.of(staff).find(({ id }) => id === it.followerId)?.mobile,
  statusName: statusNames[it.status - 1],
  storeName: call.world.of(stores).find(({ id }) => id === Number(it.storeId))?.name,
  isToShopName: Number(it.isToShop) ? '是' : '否',
  intentionLevel: levelName(it.intentionLevel),
  actualFollowupTime: it.actualFollowupTime,
  nextFollowupTime: it.nextFollowupTime,
  content: it.content,
  picUrls: it.picUrls.map(({ url }) => url),
})

/** Days until the next follow-up, and how far a record has come. */
export function progress({ followUps, status }: Pick<Lead, 'followUps' | 'status'>, steps: string[]) {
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

/** What lists filter by: 0 later, 1 today, 2 overdue. What nobody has followed up yet is due at once. */
export function dueOf(record: Pick<Lead, 'followUps' | 'status'>): string {
  const { nextFollowupRemainDay: days } = progress(record, [])
  if (days === null) return record.status === 1 ? '1' : ''
  return days < 0 ? '2' : days ? '0' : '1'
}

type Lead = Followed<ClueForm>

/** Where purchase and sales leads differ. */
interface LeadKind<Form extends ClueForm> {
  /** As paths and fields name it. */
  name: 'purchaseLead' | 'saleLead'
  /** Giving it up. */
  approval: '06' | '08'
  title: string
  perm: string
  sn: string
  leads: Kind<Followed<Form>[]>
  steps: string[]
  statusNames: string[]
  /** What it says beside the form's own fields. */
  facts(call: Call, form: Form): object
  /** The record that a success makes; its id is the answer. */
  succeed(call: Call, lead: Followed<Form>): { id: number }
}

export function leadOf<Form extends ClueForm>(
  world: World,
  { leads }: LeadKind<Form>,
  id: unknown,
): Followed<Form> {
  const lead = world.of(leads).find(it => it.id === Number(id))
  if (!lead) throw new Refusal('A0400', '线索不存在')
  return lead
}

/** A lead as lists show it, filter and sort by it. */
export function leadRow<Form extends ClueForm>(world: World, kind: LeadKind<Form>, lead: Followed<Form>) {
  const { form, followUps, status } = lead
  const call = { world, userId: 0 } as Call
  const store = world.of(stores).find(it => it.id === Number(form.storeId))
  const { nextFollowupTime, nextFollowupRemainDay: days } = progress(lead, [])
  return {
    ...kind.facts(call, form),
    expectedPrice: form.expectedPrice ? `${inWan(form.expectedPrice)}万元` : '',
    id: lead.id,
    sn: lead.sn,
    status,
    statusName: ['跟进中', '审批中', kind.statusNames[2], '已战败'][status - 1],
    customerId: form.customerInfo.id,
    customerName: form.customerInfo.name,
    customerPhoneNumber: form.customerInfo.phone,
    source: form.source,
    sourceName: nameOf('XSLY', form.source),
    level: form.intentionLevel,
    intentionLevel: levelName(form.intentionLevel),
    followupTime: followUps[0]?.createTime,
    followupContent: followUps[0]?.content,
    followerId: form.followerId,
    followerName: nicknameOf(call, form.followerId || -1),
    nextFollowupTime,
    overdueDays: days !== null && days < 0 ? -days : null,
    due: dueOf(lead),
    storeId: store?.id,
    storeName: store?.name,
    regionId: store?.regionId,
    regionName: world.of(regions).find(it => it.id === store?.regionId)?.name,
    creatorName: lead.creator,
    createTime: lead.createTime,
  }
}

function serve<Form extends ClueForm>(kind: LeadKind<Form>, typeCode: string, firstId: number) {
  const { name, leads } = kind
  const idName = `${name}Id`
  const path = `${service}/${name}s`
  const rows = (world: World) => world.of(leads).map(lead => leadRow(world, kind, lead))
  const find = ({ world, params }: Call) => leadOf(world, kind, params.id ?? params[idName])

  addListType(typeCode, {
    module: 'clew',
    typeName: kind.title,
    rows,
    filters: [
      field('status', '线索状态', 'select', choices(`跟进中 审批中 ${kind.statusNames[2]} 已战败`, 1)),
      field('due', '跟进计划', 'radio', choices('未到期 今日跟进 已逾期')),
      field('level', '意向等级', 'checkbox', levels),
      field('source', '线索来源', 'multi_select', options('XSLY')),
      field('regionStore', '大区门店', 'region_store_select'),
      field('createTime', '创建时间', 'date_time_range'),
    ],
    columns: { sourceName: '线索来源', createTime: '创建时间' },
    sorts: { createTime: '创建时间', nextFollowupTime: '下次跟进时间', followupTime: '跟进时间' },
    views: {
      跟进中: { status: '1' },
      今日跟进: { due: '1' },
      已逾期: { due: '2' },
      审批中: { status: '2' },
      [kind.statusNames[2]!]: { status: '3' },
      全部: {},
    },
    firstId,
  })
  on.post(`${path}/app/pageList`, call => applyQuery(rows(call.world), call))

  on.get(`${path}/{id}`, call => {
    const lead = find(call)
    const { form, followUps, status } = lead
    const codes = 'followup distribute edit delete'.split(' ').map(it => `${kind.perm}:${it}`)
    return whole(kind.name, {
      ...form,
      ...progress(lead, kind.steps),
      ...kind.facts(call, form),
      id: lead.id,
      title: `${form.customerInfo.name ?? ''}的${kind.title}`,
      [`${name}Sn`]: lead.sn,
      createTime: lead.createTime,
      creator: lead.creator,
      follower: nicknameOf(call, form.followerId || -1),
      customerId: form.customerId || form.customerInfo.id,
      sourceName: nameOf('XSLY', form.source),
      carTypeName: nameOf('CLLX', form.carType),
      latestFollowupRecord: followUps[0] && followUpRow(call, followUps[0], kind.statusNames),
      perms: status === 1 ? heldPerms(call.world, call.userId, codes) : [],
    })
  })

  on.post(`${path}/save`, call => {
    const form = call.params as Form
    keepCustomer(call.world, form)
    if (form.id) {
      const lead = find(call)
      lead.form = form
      lead.logs.unshift(logEntry(call, '编辑需求'))
      return lead.id
    }
    const lead = opened(call, kind.sn, form)
    call.world.of(leads).unshift(lead)
    return lead.id
  })
  on.delete(`${path}/{id}`, call => {
    const all = call.world.of(leads)
    all.splice(all.indexOf(find(call)), 1)
  })

  // Follow-ups

  on.post(`${service}/${name}Followups/save`, call => {
    const form = call.params as PurchaseFollowUpForm | SaleFollowUpForm
    const lead = leadOf(call.world, kind, form[idName])
    if (lead.status !== 1) throw new Refusal('A0400', '线索已关闭')
    const status = Number(form.status)
    const { content = '', actualFollowupTime = '', nextFollowupTime } = form
    lead.followUps.unshift({
      ...form,
      id: call.world.nextId(),
      status,
      followerId: call.userId,
      content,
      actualFollowupTime,
      nextFollowupTime: status === 1 ? nextFollowupTime : '',
      createTime: now(),
    })
    if (form.intentionLevel) lead.form.intentionLevel = form.intentionLevel
    lead.logs.unshift(logEntry(call, `跟进：${kind.statusNames[status - 1]}`))
    if (status === 3) return kind.succeed(call, lead).id
    if (status === 2) askFor(call, kind.approval, lead.id, content)
  })
  on.get(`${service}/${name}Followups/pageList`, call =>
    paged(
      find(call).followUps.map(it => followUpRow(call, it, kind.statusNames)),
      call.params,
    ),
  )
  on.get(`${service}/${name}Logs/pageList`, call => paged(find(call).logs, call.params))
}

const colourOf = (code: unknown) =>
  dictionaries.find(it => it.groupCode === 'YS' && it.code === String(code))?.color

export const purchaseKind: LeadKind<ClueForm> = {
  name: 'purchaseLead',
  approval: '06',
  title: '采购线索',
  perm: 'purchase_lead',
  sn: 'CX',
  leads: purchaseLeads,
  steps: ['新增', '跟进', '评估'],
  statusNames: ['跟进中', '信息不实', '信息真实'],
  facts: (_, form) => ({
    brandModel: form.brandName ? `${form.brandName}${form.seriesName}` : '',
    carBodyName: nameOf('YS', form.carBodyColor),
    carBodyColor: colourOf(form.carBodyColor),
    expectedPrice: form.expectedPrice ? Number(form.expectedPrice) / 10000 : null,
  }),
  succeed(call, lead) {
    const { isDistribute, appraiserId } = call.params
    return ticketFromLead(call, lead, Number(isDistribute) ? appraiserId : undefined)
  },
}
/** With the customer that it was last saved for. */
const leadForm = (name: LeadKind<ClueForm>['name'], { form }: Pick<Lead, 'form'>) =>
  whole(name, { ...form, customerId: form.customerId || form.customerInfo.id })

on.get(`${service}/purchaseLeads/{id}/formDetail`, ({ world, params }) =>
  leadForm('purchaseLead', leadOf(world, purchaseKind, params.id)),
)
serve(purchaseKind, 'purchase_clew', 100)

const stockCars = (world: World, { attentionCarIdList }: SaleClueForm) =>
  (attentionCarIdList ?? []).flatMap(id => {
    const car = world.of(cars).find(it => it.id === Number(id))
    return car ? [carRow(world, car)] : []
  })
const names = (group: Parameters<typeof nameOf>[0], codes?: unknown[]) =>
  (codes ?? []).map(code => (code === '999' ? '不限' : (nameOf(group, code) ?? '')))

export const saleKind: LeadKind<SaleClueForm> = {
  name: 'saleLead',
  approval: '08',
  title: '销售线索',
  perm: 'sale_lead',
  sn: 'SX',
  leads: saleLeads,
  steps: ['新增', '跟进', '成交'],
  statusNames: ['跟进中', '战败', '成交'],
  facts({ world }, form) {
    const attentionCarList = stockCars(world, form)
    return {
      attentionCarList,
      brandModel: attentionCarList[0]?.name,
      budget: budgetOf(form),
      expectedBuyTime: form.expectedBuyTime,
      paymentMethodName: nameOf('FKFS', form.paymentMethod),
      focusPointList: names('GZD', form.focusPointList),
      mileageList: names('XSLC', form.mileageList),
      gearboxList: names('BSX', form.gearboxList),
      emissionStandardList: names('PFBZ', form.emissionStandardList),
      carBodyColorList: (form.carBodyColorList ?? []).map(code => ({
        name: code === '999' ? '不限' : nameOf('YS', code),
        color: colourOf(code),
      })),
    }
  },
  succeed: (call, lead) => orderFromLead(call, lead, call.params),
}
on.get(`${service}/saleLeads/{id}/formDetail`, ({ world, params }) => {
  const { form } = leadOf(world, saleKind, params.id)
  return { ...leadForm('saleLead', { form }), attentionCarList: stockCars(world, form) }
})
serve(saleKind, 'sale_clew', 120)
