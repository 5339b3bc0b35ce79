import type {
  PurchaseLeadForm,
  PurchaseLeadFollowUpForm,
  SaleLeadForm,
  SaleLeadFollowUpForm,
} from '@/common/api/types/clueManage'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { toWan } from '../records/amounts'
import { submitApproval } from '../records/approvals'
import { cars } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { saveCustomer } from '../records/customers'
import { dictionaries, getEntryName } from '../records/dictionaries'
import { createFollowedUpRecord, type FollowedUpRecord, type FollowUp } from '../records/followedUpRecords'
import { addMissingFields } from '../records/forms'
import { formatBudget, purchaseLeads, saleLeads } from '../records/leads'
import { addListType, createChoices, createFilterField, getDictionaryOptions } from '../records/listViews'
import { createLogEntry, getNickname, now } from '../records/log'
import { filterPerms, regions, staff, stores } from '../records/institution'
import { createOrderFromLead, createTicketFromLead } from '../records/trade'
import type { RecordKind, World } from '../world'

const service = 'erp-manage-opportunity/v1'

const levelNames: Record<string, string> = { H: 'H级', A: 'A级', B: 'B级', C: 'C级' }
const levels = Object.entries(levelNames).map(([value, label]) => ({ value, label }))
export const levelName = (code: unknown) => levelNames[String(code)]

/** A follow-up as the record's tab and its head show it. */
export const followUpRow = (call: ApiCall, it: FollowUp, statusNames = ['跟进中', '战败', '成交']) => ({
  createTime: it.createTime,
  follower: getNickname(call, it.followerId),
  phoneNumber: call.world.get(staff).find(({ id }) => id === it.followerId)?.mobile,
  statusName: statusNames[it.status - 1],
  storeName: call.world.get(stores).find(({ id }) => id === Number(it.storeId))?.name,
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

type Lead = FollowedUpRecord<PurchaseLeadForm>

/** Where purchase and sales leads differ. */
interface LeadKind<Form extends PurchaseLeadForm> {
  /** As paths and fields name it. */
  name: 'purchaseLead' | 'saleLead'
  /** Giving it up. */
  approval: '06' | '08'
  title: string
  perm: string
  sn: string
  leads: RecordKind<FollowedUpRecord<Form>[]>
  steps: string[]
  statusNames: string[]
  /** What it says beside the form's own fields. */
  facts(call: ApiCall, form: Form): object
  /** The record that a success makes; its id is the answer. */
  succeed(call: ApiCall, lead: FollowedUpRecord<Form>): { id: number }
}

export function leadOf<Form extends PurchaseLeadForm>(
  world: World,
  { leads }: LeadKind<Form>,
  id: unknown,
): FollowedUpRecord<Form> {
  const lead = world.get(leads).find(it => it.id === Number(id))
  if (!lead) throw new ApiError('A0400', '线索不存在')
  return lead
}

/** A lead as lists show it, filter and sort by it. */
export function leadRow<Form extends PurchaseLeadForm>(
  world: World,
  kind: LeadKind<Form>,
  lead: FollowedUpRecord<Form>,
) {
  const { form, followUps, status } = lead
  const call = { world, userId: 0 } as ApiCall
  const store = world.get(stores).find(it => it.id === Number(form.storeId))
  const { nextFollowupTime, nextFollowupRemainDay: days } = progress(lead, [])
  return {
    ...kind.facts(call, form),
    expectedPrice: form.expectedPrice ? `${toWan(form.expectedPrice)}万元` : '',
    id: lead.id,
    sn: lead.sn,
    status,
    statusName: ['跟进中', '审批中', kind.statusNames[2], '已战败'][status - 1],
    customerId: form.customerInfo.id,
    customerName: form.customerInfo.name,
    customerPhoneNumber: form.customerInfo.phone,
    source: form.source,
    sourceName: getEntryName('XSLY', form.source),
    level: form.intentionLevel,
    intentionLevel: levelName(form.intentionLevel),
    followupTime: followUps[0]?.createTime,
    followupContent: followUps[0]?.content,
    followerId: form.followerId,
    followerName: getNickname(call, form.followerId || -1),
    nextFollowupTime,
    overdueDays: days !== null && days < 0 ? -days : null,
    due: dueOf(lead),
    storeId: store?.id,
    storeName: store?.name,
    regionId: store?.regionId,
    regionName: world.get(regions).find(it => it.id === store?.regionId)?.name,
    creatorName: lead.creator,
    createTime: lead.createTime,
  }
}

function serve<Form extends PurchaseLeadForm>(kind: LeadKind<Form>, typeCode: string, firstId: number) {
  const { name, leads } = kind
  const idName = `${name}Id`
  const path = `${service}/${name}s`
  const rows = (world: World) => world.get(leads).map(lead => leadRow(world, kind, lead))
  const find = ({ world, params }: ApiCall) => leadOf(world, kind, params.id ?? params[idName])

  addListType(typeCode, {
    module: 'clew',
    typeName: kind.title,
    rows,
    filters: [
      createFilterField(
        'status',
        '线索状态',
        'select',
        createChoices(`跟进中 审批中 ${kind.statusNames[2]} 已战败`, 1),
      ),
      createFilterField('due', '跟进计划', 'radio', createChoices('未到期 今日跟进 已逾期')),
      createFilterField('level', '意向等级', 'checkbox', levels),
      createFilterField('source', '线索来源', 'multi_select', getDictionaryOptions('XSLY')),
      createFilterField('regionStore', '大区门店', 'region_store_select'),
      createFilterField('createTime', '创建时间', 'date_time_range'),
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
    return addMissingFields(kind.name, {
      ...form,
      ...progress(lead, kind.steps),
      ...kind.facts(call, form),
      id: lead.id,
      title: `${form.customerInfo.name ?? ''}的${kind.title}`,
      [`${name}Sn`]: lead.sn,
      createTime: lead.createTime,
      creator: lead.creator,
      follower: getNickname(call, form.followerId || -1),
      customerId: form.customerId || form.customerInfo.id,
      sourceName: getEntryName('XSLY', form.source),
      carTypeName: getEntryName('CLLX', form.carType),
      latestFollowupRecord: followUps[0] && followUpRow(call, followUps[0], kind.statusNames),
      perms: status === 1 ? filterPerms(call.world, call.userId, codes) : [],
    })
  })

  on.post(`${path}/save`, call => {
    const form = call.params as Form
    saveCustomer(call.world, form)
    if (form.id) {
      const lead = find(call)
      lead.form = form
      lead.logs.unshift(createLogEntry(call, '编辑需求'))
      return lead.id
    }
    const lead = createFollowedUpRecord(call, kind.sn, form)
    call.world.get(leads).unshift(lead)
    return lead.id
  })
  on.delete(`${path}/{id}`, call => {
    const all = call.world.get(leads)
    all.splice(all.indexOf(find(call)), 1)
  })

  // Follow-ups

  on.post(`${service}/${name}Followups/save`, call => {
    const form = call.params as PurchaseLeadFollowUpForm | SaleLeadFollowUpForm
    const lead = leadOf(call.world, kind, form[idName])
    if (lead.status !== 1) throw new ApiError('A0400', '线索已关闭')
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
    lead.logs.unshift(createLogEntry(call, `跟进：${kind.statusNames[status - 1]}`))
    if (status === 3) return kind.succeed(call, lead).id
    if (status === 2) submitApproval(call, kind.approval, lead.id, content)
  })
  on.get(`${service}/${name}Followups/pageList`, call =>
    getPage(
      find(call).followUps.map(it => followUpRow(call, it, kind.statusNames)),
      call.params,
    ),
  )
  on.get(`${service}/${name}Logs/pageList`, call => getPage(find(call).logs, call.params))
}

const colourOf = (code: unknown) =>
  dictionaries.find(it => it.groupCode === 'YS' && it.code === String(code))?.color

export const purchaseKind: LeadKind<PurchaseLeadForm> = {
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
    carBodyName: getEntryName('YS', form.carBodyColor),
    carBodyColor: colourOf(form.carBodyColor),
    expectedPrice: form.expectedPrice ? Number(form.expectedPrice) / 10000 : null,
  }),
  succeed(call, lead) {
    const { isDistribute, appraiserId } = call.params
    return createTicketFromLead(call, lead, Number(isDistribute) ? appraiserId : undefined)
  },
}
/** With the customer that it was last saved for. */
const leadForm = (name: LeadKind<PurchaseLeadForm>['name'], { form }: Pick<Lead, 'form'>) =>
  addMissingFields(name, { ...form, customerId: form.customerId || form.customerInfo.id })

on.get(`${service}/purchaseLeads/{id}/formDetail`, ({ world, params }) =>
  leadForm('purchaseLead', leadOf(world, purchaseKind, params.id)),
)
serve(purchaseKind, 'purchase_clew', 100)

const stockCars = (world: World, { attentionCarIdList }: SaleLeadForm) =>
  (attentionCarIdList ?? []).flatMap(id => {
    const car = world.get(cars).find(it => it.id === Number(id))
    return car ? [toCarRow(world, car)] : []
  })
const names = (group: Parameters<typeof getEntryName>[0], codes?: unknown[]) =>
  (codes ?? []).map(code => (code === '999' ? '不限' : (getEntryName(group, code) ?? '')))

export const saleKind: LeadKind<SaleLeadForm> = {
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
      budget: formatBudget(form),
      expectedBuyTime: form.expectedBuyTime,
      paymentMethodName: getEntryName('FKFS', form.paymentMethod),
      focusPointList: names('GZD', form.focusPointList),
      mileageList: names('XSLC', form.mileageList),
      gearboxList: names('BSX', form.gearboxList),
      emissionStandardList: names('PFBZ', form.emissionStandardList),
      carBodyColorList: (form.carBodyColorList ?? []).map(code => ({
        name: code === '999' ? '不限' : getEntryName('YS', code),
        color: colourOf(code),
      })),
    }
  },
  succeed: (call, lead) => createOrderFromLead(call, lead, call.params),
}
on.get(`${service}/saleLeads/{id}/formDetail`, ({ world, params }) => {
  const { form } = leadOf(world, saleKind, params.id)
  return { ...leadForm('saleLead', { form }), attentionCarList: stockCars(world, form) }
})
serve(saleKind, 'sale_clew', 120)
