/*
 * Registers the endpoints that move a ticket forward: follow-ups, valuations, quotations, offers
 * from other dealers and consignment, plus two lookups that help to find a price. Handlers that
 * change a ticket load it through `getOpenTicket`, so a ticket that is not open rejects the change
 * before anything is written; handlers that read use `getTicket` and work in every status. New
 * records go to the front of the arrays on the ticket, and each change is also logged there. A
 * follow-up can end the work by creating an order or by asking for approval of a defeat.
 */
import { ApprovalType } from '@/common/api/types/approvalManage'
import { FollowUpStatus } from '@/common/api/types/common'
import {
  TicketStatus,
  ValuationType,
  type ConsignmentForm,
  type TicketFollowUpForm,
  type TicketQuotationForm,
  type ValuationForm,
} from '@/common/api/types/ticketManage'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { submitApproval } from '../records/approvals'
import { cars, CarSaleStatus, isForSale } from '../records/cars'
import { dictionaries, getEntryName } from '../records/dictionaries'
import { createLogEntry, getNickname, now } from '../records/log'
import { MessageClass, MessageCode, sendMessage } from '../records/messages'
import type { Ticket } from '../records/tickets'
import { createOrderFromTicket } from '../records/trade'
import { toFollowUpRow } from './leads'
import { getTicket, toTicketRow } from './tickets'

const service = 'erp-manage-ticket'

/** Returns the requested ticket. Throws if the ticket is closed. */
function getOpenTicket(call: ApiCall, id: unknown = call.params.id): Ticket {
  // An unknown id already throws here. The default `id` fits paths that contain `{id}`; handlers
  // that receive `ticketId` pass it explicitly.
  const ticket = getTicket(call, id)
  // Compares with `open` instead of a closed status, so any other status is refused as well, with
  // the same message.
  if (ticket.status !== TicketStatus.open) throw new ApiError('A0400', '工单已关闭')
  return ticket
}
/**
 * Callers spread these fields last, so they win over fields of the same name in a submitted form.
 */
const createAuthorFields = (call: ApiCall) => ({ createUser: getNickname(call), createTime: now() })
const addLogEntry = (call: ApiCall, ticket: Ticket, content: string) =>
  ticket.logs.unshift(createLogEntry(call, content))

// The follow-ups of a ticket

on.get(`${service}/v1/followupRecords/pageList`, call =>
  getPage(
    getTicket(call, call.params.ticketId).followUps.map(followUp => toFollowUpRow(call, followUp)),
    call.params,
  ),
)
// True means that the ticket can still take further steps, not that it is finished.
on.get(
  `${service}/v1/followupRecords/{ticketId}/checkTicketDone`,
  call => getTicket(call, call.params.ticketId).status === TicketStatus.open,
)
on.post(`${service}/v1/followupRecords/save`, call => {
  const form = call.params as TicketFollowUpForm
  const ticket = getOpenTicket(call, form.ticketId)
  // The strict comparisons below need a number, even if the form sends "2".
  const status = Number(form.status)
  // The newest follow-up must be first, because `toTicketRow` reads level, time and content from
  // `followUps[0]`. The form is spread first, so the client can't override the id, follower or
  // store.
  ticket.followUps.unshift({
    ...form,
    id: call.world.nextId(),
    status,
    followerId: call.userId,
    actualFollowupTime: form.followupTime,
    nextFollowupTime: status === FollowUpStatus.continues ? form.nextFollowupTime : '',
    storeId: ticket.form.storeId,
    createTime: now(),
  })
  // Status codes start at 1 and the array at 0: status 2 reads index 1, 战败.
  addLogEntry(call, ticket, `跟进：${['跟进中', '战败', '成交'][status - 1]}`)
  // Only a deal answers with a value, the id of the new order.
  if (status === FollowUpStatus.deal) return createOrderFromTicket(call, ticket, form).id
  if (status === FollowUpStatus.defeat) {
    // Either part may be empty. Filtering before the join avoids a dangling colon: a reason
    // without a description yields just its name.
    const reason = [getEntryName('ZBYY', form.defeatReasonCode), form.defeatDescription]
    submitApproval(call, ApprovalType.ticketDefeat, ticket.id, reason.filter(Boolean).join('：'))
  }
})

// The price of a car that the dealer may buy

/** Sends a message to the appraisers, because the user has requested a valuation of a car. */
function sendValuationRequest(call: ApiCall, ticket: Ticket): void {
  const { carName, customerName } = toTicketRow(call.world, ticket)
  sendMessage(call.world, {
    pushMessageClass: MessageClass.purchases,
    fb: MessageCode.valuationRequest,
    pid: ticket.id,
    title: '通知估价',
    operator: getNickname(call),
    shortMessage: `客户：${customerName}`,
    longMessage: `${carName} 待估价`,
  })
}

/**
 * Saves the price for which the dealer can buy a car. Users who can't set this price request a valuation and suggest a
 * price.
 */
on.post(`${service}/v1/valuationRecords/save`, call => {
  const { ticketId, type, valuationPrice, remark } = call.params as ValuationForm
  const ticket = getOpenTicket(call, ticketId)
  // Any type other than `valuation` counts as a suggestion and leaves an existing price untouched.
  const setsPrice = Number(type) === ValuationType.valuation
  const title = setsPrice ? '采购定价' : '建议评估价'
  const remarkHtml = remark.replaceAll('\n', '<br>')
  const valuation = {
    type: Number(type),
    // The server returns the entered price and remark as one formatted text.
    remark: `<b>${title}：${valuationPrice}元</b><br>${remarkHtml}`,
    ...createAuthorFields(call),
  }
  ticket.valuations = [valuation, ...(ticket.valuations ?? [])]
  // A set price settles a pending request, a suggestion opens one. `getTicketPerms` offers the
  // rejection only while this flag is true.
  ticket.isValuationRequested = !setsPrice
  if (setsPrice) {
    ticket.valuationPrice = Number(valuationPrice)
    addLogEntry(call, ticket, `估价：${valuationPrice}元`)
  } else {
    addLogEntry(call, ticket, `通知估价：${valuationPrice}元`)
    sendValuationRequest(call, ticket)
  }
})
on.get(`${service}/v1/valuationRecords/pageList`, call => {
  const { ticketId, type } = call.params
  const { valuations = [] } = getTicket(call, ticketId)
  // Stored types are numbers, hence the conversion. Without a type, the page mixes prices and
  // suggestions.
  return getPage(type ? valuations.filter(it => it.type === Number(type)) : valuations, call.params)
})
on.put(`${service}/v1/tickets/{ticketId}/rejectValuation`, call => {
  const ticket = getOpenTicket(call, call.params.ticketId)
  // Clears only the request. The suggestions already made and any price set before stay on the
  // ticket.
  ticket.isValuationRequested = false
  addLogEntry(call, ticket, `驳回估价申请：${call.params.remark}`)
})

on.post(`${service}/v1/quotationRecords/save`, call => {
  const { ticketId, quotationPrice, highlightConfigs, ...form } = call.params as TicketQuotationForm
  const ticket = getOpenTicket(call, ticketId)
  ticket.quotationPrice = Number(quotationPrice)
  // The ticket keeps the price in 元, the record in 万: 85000 is stored as 85000 on the ticket and
  // as 8.5 here.
  const quotation = {
    ...form,
    quotationPrice: ticket.quotationPrice / 10000,
    highlightConfigList: highlightConfigs,
    ...createAuthorFields(call),
  }
  ticket.quotations = [quotation, ...(ticket.quotations ?? [])]
  addLogEntry(call, ticket, `报价：${quotationPrice}元`)
})
on.get(`${service}/v1/quotationRecords/pageList`, call =>
  getPage(getTicket(call, call.params.ticketId).quotations ?? [], call.params),
)

/** Sends the data of a car to other dealers, who can offer a price. The stand-in creates one offer immediately. */
on.post(`${service}/v1/tickets/{id}/shareHelpSellPrice`, call => {
  const ticket = getOpenTicket(call)
  // `mentalPrice` only counts if no valuation exists. If neither is there, `Number(undefined)` is
  // NaN and `||` picks the default, as it does for 0.
  const expectedPrice = Number(ticket.valuationPrice ?? ticket.form.mentalPrice) || 80000
  // The bid is in 万 with one decimal and lies about 1000 元 below the expected price: 80000 gives
  // 79, then 7.9.
  const inquiry = {
    bidder: '顺达二手车行',
    bidPrice: Math.round(expectedPrice / 1000 - 1) / 10,
    phoneNumber: '13805710066',
    quotationTime: now(),
    ...createAuthorFields(call),
  }
  ticket.inquiries = [inquiry, ...(ticket.inquiries ?? [])]
  addLogEntry(call, ticket, '帮买出价')
  return { id: 'gh_standin', path: `pages/price/price?id=${ticket.id}`, type: 0 }
})
on.get(`${service}/v1/inquiryRecords/pageList`, call =>
  getPage(getTicket(call, call.params.ticketId).inquiries ?? [], call.params),
)

on.put(`${service}/v1/tickets/{id}/consignment`, call => {
  const ticket = getOpenTicket(call)
  const { consignmentPrice } = call.params as ConsignmentForm
  // The flag also switches the `purchaseType` in the ticket's details. The price itself is kept
  // only in the text of the log entry.
  ticket.isConsignment = 1
  addLogEntry(call, ticket, `转为寄售：${consignmentPrice}元`)
})

// Information that helps to find a price

on.get('erp-manage-basic/basicModelConfig/getHighLightConfigList', () =>
  dictionaries
    .filter(it => it.groupCode === 'LDPZ')
    .map(({ name }, index) => ({ label: name, checked: index < 2 ? 1 : 0 })),
)
/**
 * Returns how many cars of the same series the group has for sale and has sold, and the range of their purchase prices.
 */
on.post('erp-manage-vehicle/vehicle/getGroupSameCarStatInfo', ({ world, params }) => {
  const sameSeriesCars = world
    .get(cars)
    .filter(({ form }) => form.brandName === params.brandName && form.seriesName === params.seriesName)
  // Needs a numeric comparator, because the default sort compares text and would put 12 before
  // 8.5. First and last are then the limits: 120000 and 85000 give "8.5万-12万". Cars of any status
  // count, and a single car appears as both limits.
  const pricesInWan = sameSeriesCars.map(car => Number(car.form.purchasePrice) / 10000).sort((a, b) => a - b)
  return {
    onSaleNum: sameSeriesCars.filter(isForSale).length,
    soldNum: sameSeriesCars.filter(car => car.saleStatus === CarSaleStatus.sold).length,
    priceRange: pricesInWan.length ? `${pricesInWan[0]}万-${pricesInWan.at(-1)}万` : '',
  }
})
