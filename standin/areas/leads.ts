import { ApprovalType } from '@/common/api/types/approvalManage'
import {
  LeadStatus,
  type LeadFollowUpForm,
  type LeadForm,
  type PurchaseLeadForm,
  type SaleLeadForm,
} from '@/common/api/types/clueManage'
import { FollowUpStatus, type IdFields } from '@/common/api/types/common'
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
export const getLevelName = (code: unknown) => levelNames[String(code)]

/**
 * Returns a follow-up of a lead or ticket as the app shows it, with names instead of ids and codes. `statusNames` are
 * the names of the three results, in the order of `FollowUpStatus`.
 */
export const toFollowUpRow = (
  call: ApiCall,
  followUp: FollowUp,
  statusNames = ['跟进中', '战败', '成交'],
) => ({
  createTime: followUp.createTime,
  follower: getNickname(call, followUp.followerId),
  phoneNumber: call.world.get(staff).find(({ id }) => id === followUp.followerId)?.mobile,
  statusName: statusNames[followUp.status - 1],
  storeName: call.world.get(stores).find(({ id }) => id === Number(followUp.storeId))?.name,
  isToShopName: Number(followUp.isToShop) ? '是' : '否',
  intentionLevel: getLevelName(followUp.intentionLevel),
  actualFollowupTime: followUp.actualFollowupTime,
  nextFollowupTime: followUp.nextFollowupTime,
  content: followUp.content,
  picUrls: followUp.picUrls.map(({ url }) => url),
})

/** Returns the number of days from today to a date such as "2024-05-31". It is negative for past dates. */
function getDaysUntil(date: string): number {
  const millisecondsPerDay = 86_400_000
  const startOfToday = new Date().setHours(0, 0, 0, 0)
  const startOfDate = new Date(`${date}T00:00`).getTime()
  return Math.round((startOfDate - startOfToday) / millisecondsPerDay)
}

/**
 * Returns when the next follow-up of a lead or ticket is planned, how many days remain until this date, and the steps
 * of the progress bar.
 */
export function getProgress({ followUps, status }: Pick<Lead, 'followUps' | 'status'>, steps: string[] = []) {
  const nextFollowupTime = status === LeadStatus.open ? followUps[0]?.nextFollowupTime : ''
  // The first step is the creation of the record, and the second step is its first follow-up.
  let reachedSteps = followUps.length ? 2 : 1
  if (status === LeadStatus.deal) reachedSteps = steps.length
  return {
    nextFollowupTime,
    nextFollowupRemainDay: nextFollowupTime ? getDaysUntil(nextFollowupTime) : null,
    statusList: steps.map((label, index) => ({ label, active: index < reachedSteps })),
  }
}

/** The codes of the filter 跟进计划: when the next follow-up of a lead or ticket is due. */
const DueCode = { later: '0', today: '1', overdue: '2' }

/**
 * Returns the code in `DueCode` that applies to a lead or ticket. Without a planned follow-up, an open lead is due
 * today. A closed lead is never due.
 */
export function getDueFilter(record: Pick<Lead, 'followUps' | 'status'>): string {
  const { nextFollowupRemainDay: days } = getProgress(record)
  if (days === null) return record.status === LeadStatus.open ? DueCode.today : ''
  if (days < 0) return DueCode.overdue
  return days > 0 ? DueCode.later : DueCode.today
}

type Lead = FollowedUpRecord<LeadForm>

/** Takes the place of a missing follower. No staff member has this id, so the name of the follower is empty. */
export const noFollowerId = -1

/** What differs between purchase leads and sales leads. */
interface LeadKind<Form extends LeadForm> {
  /** How the server names this kind of leads in paths and fields. */
  name: 'purchaseLead' | 'saleLead'
  /** Type of the approval that a lead of this kind needs to end without a deal. */
  approvalType: ApprovalType
  title: string
  /** How the permissions for this kind of leads begin: "purchase_lead" in "purchase_lead:edit". */
  perm: string
  /** How the readable numbers of these leads begin, for example "CX". */
  sn: string
  leads: RecordKind<FollowedUpRecord<Form>[]>
  /** The steps of the progress bar. */
  steps: string[]
  /** The names of the three results of a follow-up, in the order of `FollowUpStatus`. */
  statusNames: [continues: string, defeat: string, deal: string]
  /** Returns the fields of a lead that its form doesn't contain, for example the names of codes. */
  toExtraFields(call: ApiCall, form: Form): object
  /** Creates the record that follows after a deal: a ticket or a sales order. The app opens this record. */
  createNextRecord(call: ApiCall, lead: FollowedUpRecord<Form>): { id: number }
}

/** Finds a purchase lead or a sales lead by its id. Throws if there is none. */
export function getLead<Form extends LeadForm>(
  world: World,
  { leads }: LeadKind<Form>,
  id: unknown,
): FollowedUpRecord<Form> {
  const lead = world.get(leads).find(it => it.id === Number(id))
  if (!lead) throw new ApiError('A0400', '线索不存在')
  return lead
}

/** A lead in lists, with all fields by which the user can filter and sort. */
export function toLeadRow<Form extends LeadForm>(
  world: World,
  kind: LeadKind<Form>,
  lead: FollowedUpRecord<Form>,
) {
  const { form, followUps, status } = lead
  // This is not a complete call, but `getNickname` and `toExtraFields` read only its field `world`.
  const call = { world } as ApiCall
  const store = world.get(stores).find(it => it.id === Number(form.storeId))
  const { nextFollowupTime, nextFollowupRemainDay: days } = getProgress(lead)
  const dealName = kind.statusNames[2]
  // Sales leads have no expected price.
  const { expectedPrice }: PurchaseLeadForm = form
  return {
    ...kind.toExtraFields(call, form),
    expectedPrice: expectedPrice ? `${toWan(expectedPrice)}万元` : '',
    id: lead.id,
    sn: lead.sn,
    status,
    statusName: ['跟进中', '审批中', dealName, '已战败'][status - 1],
    customerId: form.customerInfo.id,
    customerName: form.customerInfo.name,
    customerPhoneNumber: form.customerInfo.phone,
    source: form.source,
    sourceName: getEntryName('XSLY', form.source),
    level: form.intentionLevel,
    intentionLevel: getLevelName(form.intentionLevel),
    followupTime: followUps[0]?.createTime,
    followupContent: followUps[0]?.content,
    followerId: form.followerId,
    followerName: getNickname(call, form.followerId || noFollowerId),
    nextFollowupTime,
    overdueDays: days !== null && days < 0 ? -days : null,
    due: getDueFilter(lead),
    storeId: store?.id,
    storeName: store?.name,
    regionId: store?.regionId,
    regionName: world.get(regions).find(it => it.id === store?.regionId)?.name,
    creatorName: lead.creator,
    createTime: lead.createTime,
  }
}

/** Returns the requested lead. Its id is in the path or in a field such as `saleLeadId`. */
const getRequestedLead = <Form extends LeadForm>(
  { world, params }: ApiCall,
  kind: LeadKind<Form>,
): FollowedUpRecord<Form> => getLead(world, kind, params.id ?? params[`${kind.name}Id`])

/** Adds the list of all purchase leads or all sales leads. `firstViewId` is the id of its first view. */
function addLeadList<Form extends LeadForm>(kind: LeadKind<Form>, typeCode: string, firstViewId: number) {
  const dealName = kind.statusNames[2]
  const getRows = (world: World) => world.get(kind.leads).map(lead => toLeadRow(world, kind, lead))

  addListType(typeCode, {
    module: 'clew',
    typeName: kind.title,
    rows: getRows,
    filters: [
      createFilterField('status', '线索状态', 'select', createChoices(`跟进中 审批中 ${dealName} 已战败`, 1)),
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
      今日跟进: { due: DueCode.today },
      已逾期: { due: DueCode.overdue },
      审批中: { status: '2' },
      [dealName]: { status: '3' },
      全部: {},
    },
    firstId: firstViewId,
  })
  on.post(`${service}/${kind.name}s/app/pageList`, call => applyQuery(getRows(call.world), call))
}

/** Adds the endpoints that show, save and delete one lead. */
function addLeadEndpoints<Form extends LeadForm>(kind: LeadKind<Form>) {
  const path = `${service}/${kind.name}s`

  on.get(`${path}/{id}`, call => {
    const lead = getRequestedLead(call, kind)
    const { form, followUps, status } = lead
    const perms = ['followup', 'distribute', 'edit', 'delete'].map(action => `${kind.perm}:${action}`)
    return addMissingFields(kind.name, {
      ...form,
      ...getProgress(lead, kind.steps),
      ...kind.toExtraFields(call, form),
      id: lead.id,
      title: `${form.customerInfo.name ?? ''}的${kind.title}`,
      [`${kind.name}Sn`]: lead.sn,
      createTime: lead.createTime,
      creator: lead.creator,
      follower: getNickname(call, form.followerId || noFollowerId),
      customerId: form.customerId || form.customerInfo.id,
      sourceName: getEntryName('XSLY', form.source),
      carTypeName: getEntryName('CLLX', form.carType),
      latestFollowupRecord: followUps[0] && toFollowUpRow(call, followUps[0], kind.statusNames),
      perms: status === LeadStatus.open ? filterPerms(call.world, call.userId, perms) : [],
    })
  })

  on.post(`${path}/save`, call => {
    const form = call.params as Form
    saveCustomer(call.world, form)
    if (form.id) {
      const lead = getRequestedLead(call, kind)
      lead.form = form
      lead.logs.unshift(createLogEntry(call, '编辑需求'))
      return lead.id
    }
    const lead = createFollowedUpRecord(call, kind.sn, form)
    call.world.get(kind.leads).unshift(lead)
    return lead.id
  })
  on.delete(`${path}/{id}`, call => {
    const leads = call.world.get(kind.leads)
    leads.splice(leads.indexOf(getRequestedLead(call, kind)), 1)
  })
}

/** Adds the endpoints for the follow-ups and the log of a lead. */
function addFollowUpEndpoints<Form extends LeadForm>(kind: LeadKind<Form>) {
  on.post(`${service}/${kind.name}Followups/save`, call => {
    const form = call.params as LeadFollowUpForm & Partial<IdFields<'purchaseLeadId' | 'saleLeadId'>>
    const lead = getLead(call.world, kind, form[`${kind.name}Id`])
    if (lead.status !== LeadStatus.open) throw new ApiError('A0400', '线索已关闭')
    const status = Number(form.status)
    const { content = '', actualFollowupTime = '', nextFollowupTime } = form
    lead.followUps.unshift({
      ...form,
      id: call.world.nextId(),
      status,
      followerId: call.userId,
      content,
      actualFollowupTime,
      nextFollowupTime: status === FollowUpStatus.continues ? nextFollowupTime : '',
      createTime: now(),
    })
    if (form.intentionLevel) lead.form.intentionLevel = form.intentionLevel
    lead.logs.unshift(createLogEntry(call, `跟进：${kind.statusNames[status - 1]}`))
    if (status === FollowUpStatus.deal) return kind.createNextRecord(call, lead).id
    // A lead can only end without a deal if this is approved.
    if (status === FollowUpStatus.defeat) submitApproval(call, kind.approvalType, lead.id, content)
  })
  on.get(`${service}/${kind.name}Followups/pageList`, call => {
    const { followUps } = getRequestedLead(call, kind)
    const rows = followUps.map(followUp => toFollowUpRow(call, followUp, kind.statusNames))
    return getPage(rows, call.params)
  })
  on.get(`${service}/${kind.name}Logs/pageList`, call =>
    getPage(getRequestedLead(call, kind).logs, call.params),
  )
}

const findColor = (code: unknown) =>
  dictionaries.find(it => it.groupCode === 'YS' && it.code === String(code))?.color

export const purchaseKind: LeadKind<PurchaseLeadForm> = {
  name: 'purchaseLead',
  approvalType: ApprovalType.purchaseLeadDefeat,
  title: '采购线索',
  perm: 'purchase_lead',
  sn: 'CX',
  leads: purchaseLeads,
  steps: ['新增', '跟进', '评估'],
  statusNames: ['跟进中', '信息不实', '信息真实'],
  toExtraFields: (_, form) => ({
    brandModel: form.brandName ? `${form.brandName}${form.seriesName}` : '',
    carBodyName: getEntryName('YS', form.carBodyColor),
    carBodyColor: findColor(form.carBodyColor),
    expectedPrice: form.expectedPrice ? Number(form.expectedPrice) / 10000 : null,
  }),
  /** Creates the ticket for the car of the lead. The user can assign the ticket to an appraiser at the same time. */
  createNextRecord(call, lead) {
    const { isDistribute, appraiserId } = call.params
    const assignedAppraiserId = Number(isDistribute) ? appraiserId : undefined
    return createTicketFromLead(call, lead, assignedAppraiserId)
  },
}
/** Returns the form of a lead, completed with the id of its customer. */
const toLeadForm = (name: LeadKind<LeadForm>['name'], { form }: Pick<Lead, 'form'>) =>
  addMissingFields(name, { ...form, customerId: form.customerId || form.customerInfo.id })

on.get(`${service}/purchaseLeads/{id}/formDetail`, ({ world, params }) =>
  toLeadForm('purchaseLead', getLead(world, purchaseKind, params.id)),
)
addLeadList(purchaseKind, 'purchase_clew', 100)
addLeadEndpoints(purchaseKind)
addFollowUpEndpoints(purchaseKind)

/** The stock cars in which the customer of a sales lead is interested. */
const getCarsOfInterest = (world: World, { attentionCarIdList }: SaleLeadForm) =>
  (attentionCarIdList ?? []).flatMap(id => {
    const car = world.get(cars).find(it => it.id === Number(id))
    return car ? [toCarRow(world, car)] : []
  })

/** The code for customers who accept every option, for example every color. */
const anyOption = '999'
const getOptionName = (group: Parameters<typeof getEntryName>[0], code: unknown) =>
  code === anyOption ? '不限' : getEntryName(group, code)
const getOptionNames = (group: Parameters<typeof getEntryName>[0], codes: unknown[] = []) =>
  codes.map(code => getOptionName(group, code) ?? '')

export const saleKind: LeadKind<SaleLeadForm> = {
  name: 'saleLead',
  approvalType: ApprovalType.saleLeadDefeat,
  title: '销售线索',
  perm: 'sale_lead',
  sn: 'SX',
  leads: saleLeads,
  steps: ['新增', '跟进', '成交'],
  statusNames: ['跟进中', '战败', '成交'],
  /**
   * Returns what the customer wants: the stock cars they are interested in, and the names of their selected options.
   */
  toExtraFields({ world }, form) {
    const attentionCarList = getCarsOfInterest(world, form)
    return {
      attentionCarList,
      brandModel: attentionCarList[0]?.name,
      budget: formatBudget(form),
      expectedBuyTime: form.expectedBuyTime,
      paymentMethodName: getEntryName('FKFS', form.paymentMethod),
      focusPointList: getOptionNames('GZD', form.focusPointList),
      mileageList: getOptionNames('XSLC', form.mileageList),
      gearboxList: getOptionNames('BSX', form.gearboxList),
      emissionStandardList: getOptionNames('PFBZ', form.emissionStandardList),
      carBodyColorList: (form.carBodyColorList ?? []).map(code => ({
        name: getOptionName('YS', code),
        color: findColor(code),
      })),
    }
  },
  createNextRecord: (call, lead) => createOrderFromLead(call, lead, call.params),
}
on.get(`${service}/saleLeads/{id}/formDetail`, ({ world, params }) => {
  const { form } = getLead(world, saleKind, params.id)
  return { ...toLeadForm('saleLead', { form }), attentionCarList: getCarsOfInterest(world, form) }
})
addLeadList(saleKind, 'sale_clew', 120)
addLeadEndpoints(saleKind)
addFollowUpEndpoints(saleKind)
