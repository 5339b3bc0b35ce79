/*
 * Keeps the tickets: finds, lists, shows, saves and deletes them. `toTicketRow` is the common
 * core, because the list, the to-dos and the details all start from its rows, so a change there
 * shows up in each of them. `getTicket` is the shared way to load one ticket and makes unknown ids
 * fail alike, also for the handlers in `ticketSteps.ts`. What the user entered is in
 * `ticket.form`, while prices, follow-ups and logs lie beside it on the ticket and survive when
 * the form is replaced.
 */
import { PurchaseType } from '@/common/api/types/carManage'
import { TicketStatus, type TicketForm } from '@/common/api/types/ticketManage'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { saveCustomer } from '../records/customers'
import { dictionaries, getEntryName } from '../records/dictionaries'
import { addListType, createChoices, createFilterField } from '../records/listViews'
import { createFollowedUpRecord } from '../records/followedUpRecords'
import { addMissingFields } from '../records/forms'
import { createLogEntry, getNickname, today } from '../records/log'
import { getConfiguration, getGuidePrice } from '../records/models'
import { filterPerms, getStoreWithRegion, staff } from '../records/institution'
import { tickets, type Ticket } from '../records/tickets'
import type { World } from '../world'
import { getModelEquipment } from './equipment'
import { getDueFilter, toFollowUpRow, getProgress, noFollowerId } from './leads'
import { getInspectedAreas } from './inspection'
import { addToDos, ToDoType } from './toDos'

const service = 'erp-manage-ticket'

/** Finds a ticket by its id. Throws if there is none. */
export function getTicket({ world }: Pick<ApiCall, 'world'>, id: unknown): Ticket {
  // Ids are stored as numbers but arrive in paths as text, so "200" must become 200. An undefined
  // id becomes NaN, which equals nothing, and ends in the error below. The result is the stored
  // ticket itself, not a copy, and handlers rely on that when they change it.
  const ticket = world.get(tickets).find(it => it.id === Number(id))
  if (!ticket) throw new ApiError('A0400', '工单不存在')
  return ticket
}

/** Converts 元 to 万. Returns undefined if there is no amount. */
const toWan = (amount?: number) => amount && amount / 10000
/**
 * Brand and series are joined without a space, the other parts with one, and missing parts leave
 * no gap: brand "A", series "B" and year 2020 without a model give "AB 2020款".
 */
const formatCarName = ({ brandName = '', seriesName = '', year, modelName = '' }: TicketForm) =>
  [`${brandName}${seriesName}`, year && `${year}款`, modelName].filter(Boolean).join(' ')

// The lists of tickets

/** A ticket in lists, with all fields by which the user can filter and sort. */
export function toTicketRow(world: World, ticket: Ticket) {
  const { form, followUps, status, valuationPrice, quotationPrice } = ticket
  const { nextFollowupTime, nextFollowupRemainDay: days } = getProgress(ticket)
  // The newest follow-up is first, so this is the latest level, or undefined before the first
  // follow-up.
  const level = followUps[0]?.intentionLevel
  // This is not a complete call, but `getNickname` reads only its field `world`.
  const call = { world } as ApiCall
  // The keys have to fit the field names of the filters and sorts in `addListType` below. Status
  // codes start at 1, so status 3 reads index 2, 已成交. A price of 0 counts as no price.
  // `overdueDays` is positive and only set after the planned day: -3 remaining days become 3,
  // while 0 or more become null. Prices of the dealer are in 万 here, whereas `mentalPrice` is
  // passed on as entered.
  return {
    ...getStoreWithRegion(world, form.storeId),
    id: ticket.id,
    ticketSn: ticket.sn,
    status,
    statusName: ['跟进中', '审批中', '已成交', '已关闭'][status - 1],
    ticketLevel: level,
    customerId: form.customerInfo.id,
    customerName: form.customerInfo.name,
    customerPhone: form.customerInfo.phone,
    carName: formatCarName(form),
    carImageUrl: form.carImgList[0]?.url,
    plateNumber: form.plate,
    vin: form.vin,
    registrationDate: form.registrationDate,
    drivenDistance: form.drivenDistance,
    valuationStatus: valuationPrice ? 1 : 0,
    valuationStatusName: valuationPrice ? '已估价' : '待估价',
    valuationPrice: toWan(valuationPrice),
    quotationStatus: !!quotationPrice,
    quoted: quotationPrice ? '1' : '0',
    isConsignment: !!ticket.isConsignment,
    mentalPrice: form.mentalPrice,
    followerName: getNickname(call, form.followerId || noFollowerId),
    followupTime: followUps[0]?.createTime,
    followupContent: followUps[0]?.content,
    nextFollowupTime,
    overdueDays: days !== null && days < 0 ? -days : null,
    due: getDueFilter(ticket),
    createTime: ticket.createTime,
    creatorName: ticket.creator,
  }
}
/**
 * Rows are computed anew for each request, so nothing has to be refreshed after a ticket changes.
 */
const getRows = (world: World) => world.get(tickets).map(ticket => toTicketRow(world, ticket))

// The filter choices get consecutive codes by position, from 0 unless a first code is given: 跟进中
// is 1 because of the second argument, 未到期 is 0. The views refer to these codes as text, so
// reordering or inserting a choice means adapting the views too.
addListType('ticket', {
  module: 'ticket',
  typeName: '评估工单',
  rows: getRows,
  filters: [
    createFilterField('status', '工单状态', 'select', createChoices('跟进中 审批中 已成交 已关闭', 1)),
    createFilterField('due', '跟进计划', 'radio', createChoices('未到期 今日跟进 已逾期')),
    createFilterField('valuationStatus', '估价状态', 'radio', createChoices('待估价 已估价')),
    createFilterField('quoted', '报价状态', 'radio', createChoices('未报价 已报价')),
    createFilterField('regionStore', '大区门店', 'region_store_select'),
    createFilterField('vin', 'VIN码', 'input'),
    createFilterField('createTime', '创建时间', 'date_time_range'),
  ],
  columns: { createTime: '创建时间', creatorName: '创建人' },
  sorts: { createTime: '创建时间', nextFollowupTime: '下次跟进时间', followupTime: '跟进时间' },
  views: {
    跟进中: { status: '1' },
    今日跟进: { due: '1' },
    已逾期: { due: '2' },
    待估价: { status: '1', valuationStatus: '0' },
    待报价: { status: '1', valuationStatus: '1', quoted: '0' },
    审批中: { status: '2' },
    已成交: { status: '3' },
    已关闭: { status: '4' },
    全部: {},
  },
  firstId: 200,
})
// The search on home finds this endpoint by its path in `searchedLists` and counts 0 if no route
// matches, so a new path has to be entered there as well.
on.post(`${service}/v1/tickets/app/pageList`, call => applyQuery(getRows(call.world), call))

addToDos(ToDoType.tickets, `${service}/v2/tickets`, ({ world }) =>
  world
    .get(tickets)
    .filter(({ status }) => status === TicketStatus.open)
    .map(ticket => {
      // `getOpenTasks` recognizes a to-do by the identity of its row, so each one needs a row
      // object of its own.
      const row = toTicketRow(world, ticket)
      // The date must be a non-empty string, as to-dos are sorted and compared by it. A ticket
      // without a planned follow-up therefore counts as due today and is never overdue.
      return { title: `跟进评估工单：${row.carName}`, date: row.nextFollowupTime || today(), row }
    }),
)

// Endpoints that load or change a single ticket

/** The actions that are possible while a ticket is open. "edit" needs the permission "ticket:edit". */
const actions = [
  'edit',
  'followup',
  'detect',
  'valuation',
  'distribute',
  'inquiry',
  'quotation',
  'delete',
  'consignment',
  'notice_valuation',
]

/** Returns the permissions that the user has for a ticket now. Most of them need an open ticket. */
function getTicketPerms(call: ApiCall, ticket: Ticket) {
  // The state of the ticket decides which permissions come into question, then `filterPerms`
  // narrows them down to those of the user. Access to the purchase lead does not depend on the
  // status.
  const isOpen = ticket.status === TicketStatus.open
  const perms = isOpen ? actions.map(action => `ticket:${action}`) : []
  if (ticket.purchaseLeadId) perms.push('ticket:clew:view')
  if (ticket.isValuationRequested) perms.push('ticket:valuation:reject')
  return filterPerms(call.world, call.userId, perms)
}

/** Whether the ticket has all data of the car that are needed to inspect and value it. */
const isCarDataComplete = ({ vin, brandName, plate, drivenDistance }: TicketForm) =>
  [vin, brandName, plate, drivenDistance].every(it => (it ?? '') !== '')

/**
 * Returns the equipment of a car in two groups: the standard equipment of the model, and what was added. An empty group
 * is left out.
 */
function getEquipment({ modelId, configs }: TicketForm) {
  const standard = getConfiguration(modelId).find(({ key }) => key === 'standard')
  const selectedItems = configs?.configItemList ?? []
  // A model without standard equipment contributes undefined and an empty selection contributes 0.
  // `filter(Boolean)` removes both, so the result can be an empty array.
  return [
    standard && {
      code: 'standard',
      key: standard.name,
      itemList: standard.configTypeList.flatMap(it => it.configItemList),
    },
    selectedItems.length && { code: 'optional', key: '选装及改装配置', itemList: selectedItems },
  ].filter(Boolean)
}

/** The `purchaseType` of a car that the dealer buys, instead of selling it for its owner. */
const ordinaryPurchase = '02'

on.get(`${service}/v1/tickets/{id}`, call => {
  const { world } = call
  const ticket = getTicket(call, call.params.id)
  const { form, followUps } = ticket
  const { customerInfo: customer } = form
  const row = toTicketRow(world, ticket)
  // The guide price is in 万, the reference valuation derived from it in 元: 70 % of the new price,
  // rounded to hundreds. For 12.34 that is 863.8, rounded 864, times 100 gives 86400. If there is
  // no guide price, both derived fields pass on the missing value.
  const newCarPrice = getGuidePrice(form.modelId)
  // Without a follower nothing is found and `follower` stays undefined, whereas `followerName`
  // from the row falls back to `noFollowerId`.
  const follower = world.get(staff).find(it => it.id === Number(form.followerId))
  const color = dictionaries.find(it => it.groupCode === 'YS' && it.code === form.exteriorColorId)
  const vehicleLicense = form.licenseImgList.find(({ code }) => code === 'driving_license_front')
  // The order matters, because later keys win. The row has `valuationPrice` in 万 and must come
  // before the explicit field in 元: 85000 is 8.5 in the row but 85000 here, while `quotationPrice`
  // stays in 万. `quotationStatus` likewise changes from a boolean to 0 or 1. For
  // `isEverRentedName`, a missing answer becomes NaN and gives no name, since `Number(null)` would
  // be 0 and read as 否.
  return {
    ...form,
    ...row,
    ...getProgress(ticket, ['新增', '跟进', '成交']),
    title: `${customer.name ?? ''}的评估工单`,
    creator: ticket.creator,
    follower: follower?.nickname,
    purchaseLeadId: ticket.purchaseLeadId,
    infoCompletionStatus: isCarDataComplete(form) ? 1 : 0,
    assessDetectionStatus: getInspectedAreas(world, 'ticket', ticket.id),
    latestFollowupRecord: followUps[0] && {
      ...toFollowUpRow(call, followUps[0]),
      ...getStoreWithRegion(world, form.storeId),
    },
    wxNumber: customer.wxNumber,
    showValuatedTip: !!ticket.valuationPrice,
    valuationPrice: ticket.valuationPrice,
    referenceValuationPrice: newCarPrice && Math.round(newCarPrice * 70) * 100,
    quotationStatus: ticket.quotationPrice ? 1 : 0,
    quotationPrice: toWan(ticket.quotationPrice),
    quotationTime: ticket.quotations?.[0]?.createTime,
    isConsignment: ticket.isConsignment,
    purchaseType: ticket.isConsignment ? PurchaseType.consignment : ordinaryPurchase,
    firstImage: row.carImageUrl,
    carImageList: form.carImgList.map(({ url }) => url),
    drivingLicenseFrontUrl: vehicleLicense?.url,
    newCarPriceStr: newCarPrice && `${newCarPrice}万`,
    provinceName: form.plateProvinceName,
    provinceId: form.plateProvinceId,
    cityId: form.plateCityId,
    plateAddress: `${form.plateProvinceName ?? ''}${form.plateCityName ?? ''}`,
    natureOfuseName: getEntryName('SYXZ', form.natureOfuse),
    isEverRentedName: ['否', '是'][Number(form.isEverRented ?? NaN)],
    exteriorColorCode: color?.color,
    exteriorColorName: getEntryName('YS', form.exteriorColorId),
    emissionStdName: getEntryName('PFBZ', form.emissionStd),
    checkConfigs: getEquipment(form),
    purchaseTaxStatusName: getEntryName('GZSZT', form.purchaseTaxStatus),
    certificateStatusName: getEntryName('BZZT', form.certificateStatus),
    certificateChangeRecordList: form.certificateChangeRecordList?.map(code => getEntryName('CZBG', code)),
    perms: getTicketPerms(call, ticket),
  }
})

on.get(`${service}/v1/tickets/{id}/formDetail`, call => {
  const { id, form } = getTicket(call, call.params.id)
  // `id` comes after the form, because the form of a newly created ticket has none. The client
  // needs it so that the next save edits this ticket instead of creating another.
  return addMissingFields('ticket', {
    ...form,
    id,
    modelConfigIsEntering: !!form.configs?.configItemList?.length,
  })
})

/** Whether another store has an open ticket for the same car. */
on.get(`${service}/v1/tickets/isExistSameVinInOtherStore`, ({ world, params }) =>
  world
    .get(tickets)
    .some(
      ({ id, status, form }) =>
        status === TicketStatus.open &&
        form.vin === params.vin &&
        id !== Number(params.ticketId) &&
        Number(form.storeId) !== Number(params.storeId),
    ),
)

on.post(`${service}/v1/tickets/save`, call => {
  const form = call.params as TicketForm
  // Runs for new and edited tickets alike.
  saveCustomer(call.world, form)
  if (form.id) {
    const ticket = getTicket(call, form.id)
    // Replaces the whole form, including `configs`, so the client has to send all fields back, not
    // just the changed ones.
    ticket.form = form
    ticket.logs.unshift(createLogEntry(call, '编辑工单'))
    return ticket.id
  }
  // With `isConsignment` 0 the details show an ordinary purchase until the consignment endpoint
  // sets it to 1.
  const ticket: Ticket = { ...createFollowedUpRecord(call, 'PG', form), inspected: [], isConsignment: 0 }
  call.world.get(tickets).unshift(ticket)
  return ticket.id
})
on.delete(`${service}/v1/tickets/{id}`, call => {
  const allTickets = call.world.get(tickets)
  // `getTicket` throws for an unknown id before `splice` runs. Otherwise `indexOf` would return -1
  // and `splice` would remove the last ticket.
  allTickets.splice(allTickets.indexOf(getTicket(call, call.params.id)), 1)
})
on.get(`${service}/v1/ticketLogs/pageList`, call =>
  getPage(getTicket(call, call.params.ticketId).logs, call.params),
)

// Equipment of the car

on.get(`${service}/modelConfig/getVehicleModelConfig/`, call => {
  const { id, modelId } = call.params
  // A ticket that is not saved yet has no id and starts without selected items. The model comes
  // from the request in either case, so a model just chosen in the form counts before it is saved.
  const configs = id ? getTicket(call, id).form.configs : undefined
  return getModelEquipment(modelId, configs?.configItemList ?? [])
})
on.post(`${service}/modelConfig/saveModelConfig`, call => {
  const ticket = getTicket(call, call.params.id)
  // Stores the request as it is; `getEquipment` later reads `configItemList` from it.
  ticket.form.configs = call.params
  ticket.logs.unshift(createLogEntry(call, '编辑车辆配置'))
})
