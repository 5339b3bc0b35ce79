import type { ApprovalQuery, ApprovalType } from '@/common/api/types/approvalManage'
import { envelope, on, getPage, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { canDecide, getExistingApprovals, approvalStatusNames, type Approval } from '../records/approvals'
import { getNickname } from '../records/log'
import { toOrderOrCarRow } from './approvals'
import { getLead, toLeadRow, purchaseKind, saleKind } from './leads'
import { getTicket, toTicketRow } from './tickets'

const toCommonFields = (call: ApiCall, approval: Approval) => ({
  ...{
    id: approval.id,
    type: approval.type,
    status: approval.status,
    statusName: approvalStatusNames[approval.status - 1],
  },
  ...{ applyTime: approval.applyTime, isMine: canDecide(call, approval) },
})

// Orders, prices and returns

const toApprovalRow = (call: ApiCall, approval: Approval) => ({
  ...toOrderOrCarRow(call, approval),
  ...toCommonFields(call, approval),
  ...{ applyCode: approval.code, applyUsername: getNickname(call, approval.applyUserId) },
})

// Leads and tickets that may end without a deal

function toLeadFields({ world }: ApiCall, kind: typeof purchaseKind | typeof saleKind, id: number) {
  const lead = getLead(world, kind, id)
  const {
    customerPhoneNumber: customerPhone,
    intentionLevel: customerLevel,
    ...row
  } = toLeadRow(world, kind, lead)
  return { ...row, customerPhone, customerLevel, isImportant: lead.form.customerInfo.isImportance }
}
function toLeadOrTicketFields(call: ApiCall, { type, businessId }: Approval) {
  const { world } = call
  if (type === '06') return toLeadFields(call, purchaseKind, businessId)
  if (type === '08') return toLeadFields(call, saleKind, businessId)
  const { drivenDistance, ...row } = toTicketRow(world, getTicket(call, businessId))
  return { ...row, drivenDistance: drivenDistance && Number(drivenDistance) / 10000 }
}
const toDefeatRow = (call: ApiCall, approval: Approval) => ({
  ...toLeadOrTicketFields(call, approval),
  ...toCommonFields(call, approval),
  ...{ code: approval.code, applyUserName: getNickname(call, approval.applyUserId) },
})

// The lists

interface Row {
  status: number
  isMine: boolean
  applyTime: string
  storeId?: unknown
}

function filterApprovals<Of extends Row>(call: ApiCall, rows: Of[]): Of[] {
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

const getApprovalRows = <Of>(call: ApiCall, type: ApprovalType, toRow: (call: ApiCall, it: Approval) => Of) =>
  getExistingApprovals(call.world)
    .filter(it => it.type === type)
    .map(it => toRow(call, it))

on.post('erp-manage-approval/v1/approvalBusinesses/pageList', call => {
  const rows = getApprovalRows(call, call.params.type, toApprovalRow)
  const { data: list, total } = getPage(filterApprovals(call, rows), call.params).fields
  return envelope({ data: { list, total } })
})
const defeatPaths = {
  '06': 'erp-manage-opportunity/v1/purchaseLeadDefeat',
  '07': 'erp-manage-ticket/v1/ticketDefeat',
  '08': 'erp-manage-opportunity/v1/saleLeadDefeat',
} as const
for (const [type, path] of Object.entries(defeatPaths)) {
  on.post(`${path}/appPageList`, call =>
    getPage(filterApprovals(call, getApprovalRows(call, type as '06', toDefeatRow)), call.params),
  )
}
