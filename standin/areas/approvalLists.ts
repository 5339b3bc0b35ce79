import { ApprovalType, waitingForUser, type ApprovalQuery } from '@/common/api/types/approvalManage'
import type { Customer } from '@/common/api/types/customerManage'
import { envelope, on, getPage, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { canDecide, getExistingApprovals, approvalStatusNames, type Approval } from '../records/approvals'
import { getNickname } from '../records/log'
import { defeatKinds, toOrderOrCarRow } from './approvals'
import { getLead, toLeadRow, purchaseKind, saleKind } from './leads'
import { getTicket, toTicketRow } from './tickets'

/**
 * Returns the fields that approvals of all types have in lists. If `isMine` is true, the user can decide on the
 * approval.
 */
const toCommonFields = (call: ApiCall, approval: Approval) => ({
  id: approval.id,
  type: approval.type,
  status: approval.status,
  statusName: approvalStatusNames[approval.status - 1],
  applyTime: approval.applyTime,
  isMine: canDecide(call, approval),
})

/** Converts an approval of an order, a price or a return to a row of the list. */
const toApprovalRow = (call: ApiCall, approval: Approval) => ({
  ...toOrderOrCarRow(call, approval),
  ...toCommonFields(call, approval),
  applyCode: approval.code,
  applyUsername: getNickname(call, approval.applyUserId),
})

/** Returns the data of a lead for the list of approvals, in which some fields have other names. */
function toLeadFields({ world }: ApiCall, kind: typeof purchaseKind | typeof saleKind, leadId: number) {
  const lead = getLead(world, kind, leadId)
  const { customerPhoneNumber, intentionLevel, ...row } = toLeadRow(world, kind, lead)
  return {
    ...row,
    customerPhone: customerPhoneNumber,
    customerLevel: intentionLevel,
    isImportant: (lead.form.customerInfo as Customer).isImportance,
  }
}

/** Returns the data of the lead or ticket that must be approved. The list shows the mileage in 万公里. */
function toLeadOrTicketFields(call: ApiCall, { type, businessId }: Approval) {
  if (type === ApprovalType.purchaseLeadDefeat) return toLeadFields(call, purchaseKind, businessId)
  if (type === ApprovalType.saleLeadDefeat) return toLeadFields(call, saleKind, businessId)
  const { drivenDistance, ...row } = toTicketRow(call.world, getTicket(call, businessId))
  return { ...row, drivenDistance: drivenDistance && Number(drivenDistance) / 10000 }
}

/** Converts an approval to a row of the list. The lead or ticket of the approval ends without a deal. */
const toDefeatRow = (call: ApiCall, approval: Approval) => ({
  ...toLeadOrTicketFields(call, approval),
  ...toCommonFields(call, approval),
  code: approval.code,
  applyUserName: getNickname(call, approval.applyUserId),
})

interface ApprovalRow {
  status: number
  isMine: boolean
  applyTime: string
  storeId?: unknown
}

/** Filters and sorts approvals by the values that the user has selected. */
function filterApprovals<Row extends ApprovalRow>(call: ApiCall, rows: Row[]): Row[] {
  const query = call.params as ApprovalQuery & { regionId?: unknown }
  const { status, storeIds, beginDate, endDate, order, keywords, regionId } = query
  /** Returns whether an approval has the selected status. The user can also select the approvals that wait for them. */
  const hasStatus = (row: Row) => {
    if (status === waitingForUser) return row.isMine
    return !status || row.status === status
  }
  const isInStores = (row: Row) => !storeIds?.length || storeIds.map(Number).includes(Number(row.storeId))
  /** Returns whether the approval was requested in the selected period. */
  const isInPeriod = (row: Row) => {
    const day = row.applyTime.slice(0, 10)
    return (!beginDate || day >= beginDate) && (!endDate || day <= endDate)
  }
  const direction = order === 'asc' ? 1 : -1
  return filterRows(rows, { ...call, params: { keywords, regionId } })
    .filter(row => hasStatus(row) && isInStores(row) && isInPeriod(row))
    .toSorted((a, b) => direction * a.applyTime.localeCompare(b.applyTime))
}

const getApprovalsOfType = (call: ApiCall, type: ApprovalType) =>
  getExistingApprovals(call.world).filter(it => it.type === type)

on.post('erp-manage-approval/v1/approvalBusinesses/pageList', call => {
  const rows = getApprovalsOfType(call, call.params.type).map(approval => toApprovalRow(call, approval))
  const { data: list, total } = getPage(filterApprovals(call, rows), call.params).fields
  return envelope({ data: { list, total } })
})
for (const { type, approvalPath } of defeatKinds) {
  on.post(`${approvalPath}/appPageList`, call => {
    const rows = getApprovalsOfType(call, type).map(approval => toDefeatRow(call, approval))
    return getPage(filterApprovals(call, rows), call.params)
  })
}
