import type { ApprovalQuery, ApprovalType } from '@/common/api/types/approvalManage'
import { envelope, on, getPage, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { canDecide, getExistingApprovals, approvalStatusNames, type Approval } from '../records/approvals'
import { getNickname } from '../records/log'
import { documentRow } from './approvals'
import { leadOf, leadRow, purchaseKind, saleKind } from './leads'
import { ticketOf, ticketRow } from './tickets'

const common = (call: ApiCall, it: Approval) => ({
  ...{ id: it.id, type: it.type, status: it.status, statusName: approvalStatusNames[it.status - 1] },
  ...{ applyTime: it.applyTime, isMine: canDecide(call, it) },
})

// Documents

const documentOf = (call: ApiCall, it: Approval) => ({
  ...documentRow(call, it),
  ...common(call, it),
  ...{ applyCode: it.code, applyUsername: getNickname(call, it.applyUserId) },
})

// Leads and work orders that somebody wants to give up

function customerOf({ world }: ApiCall, kind: typeof purchaseKind | typeof saleKind, id: number) {
  const lead = leadOf(world, kind, id)
  const {
    customerPhoneNumber: customerPhone,
    intentionLevel: customerLevel,
    ...row
  } = leadRow(world, kind, lead)
  return { ...row, customerPhone, customerLevel, isImportant: lead.form.customerInfo.isImportance }
}
function subjectRow(call: ApiCall, { type, businessId }: Approval) {
  const { world } = call
  if (type === '06') return customerOf(call, purchaseKind, businessId)
  if (type === '08') return customerOf(call, saleKind, businessId)
  const { drivenDistance, ...row } = ticketRow(world, ticketOf(call, businessId))
  return { ...row, drivenDistance: drivenDistance && Number(drivenDistance) / 10000 }
}
const reviewOf = (call: ApiCall, it: Approval) => ({
  ...subjectRow(call, it),
  ...common(call, it),
  ...{ code: it.code, applyUserName: getNickname(call, it.applyUserId) },
})

// The lists

interface Row {
  status: number
  isMine: boolean
  applyTime: string
  storeId?: unknown
}

function found<Of extends Row>(call: ApiCall, rows: Of[]): Of[] {
  const { status, storeIds, beginDate, endDate, order, keywords, regionId } = call.params as ApprovalQuery & {
    regionId?: unknown
  }
  return filterRows(rows, { ...call, params: { keywords, regionId } })
    .filter(
      row =>
        (status === 4 ? row.isMine : !status || row.status === status) &&
        (!storeIds?.length || storeIds.map(Number).includes(Number(row.storeId))) &&
        (!beginDate || row.applyTime.slice(0, 10) >= beginDate) &&
        (!endDate || row.applyTime.slice(0, 10) <= endDate),
    )
    .toSorted((a, b) => (order === 'asc' ? 1 : -1) * a.applyTime.localeCompare(b.applyTime))
}

const rowsOf = <Of>(call: ApiCall, type: ApprovalType, row: (call: ApiCall, it: Approval) => Of) =>
  getExistingApprovals(call.world)
    .filter(it => it.type === type)
    .map(it => row(call, it))

on.post('erp-manage-approval/v1/approvalBusinesses/pageList', call => {
  const rows = rowsOf(call, call.params.type, documentOf)
  const { data: list, total } = getPage(found(call, rows), call.params).fields
  return envelope({ data: { list, total } })
})
const lists = {
  '06': 'erp-manage-opportunity/v1/purchaseLeadDefeat',
  '07': 'erp-manage-ticket/v1/ticketDefeat',
  '08': 'erp-manage-opportunity/v1/saleLeadDefeat',
} as const
for (const [type, path] of Object.entries(lists)) {
  on.post(`${path}/appPageList`, call =>
    getPage(found(call, rowsOf(call, type as '06', reviewOf)), call.params),
  )
}
