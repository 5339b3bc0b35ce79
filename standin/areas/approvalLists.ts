import type { ApprovalQuery, ApprovalType } from '@/common/api/types/approvalManage'
import { envelope, on, paged, type Call } from '../api'
import { filtered } from '../listQuery'
import { approvals } from '../records/approvals'
import { cars } from '../records/cars'
import { carRow } from '../records/carViews'
import { listTypes } from '../records/listViews'
import { nicknameOf } from '../records/log'
import { purchaseLeads, saleLeads, tickets, type Defeat } from '../records/trade'
import type { World } from '../world'
import { leadRow, purchaseKind, saleKind } from './clue'
import { ticketRow } from './workOrder'

const statusNames = ['审批中', '已通过', '已驳回']

// Documents

/** The car of a price or a return, or of an order. */
function subjectOf(world: World, type: ApprovalType, businessId: number): object {
  if (type === '01' || type === '03') {
    const rows = listTypes.get(type === '01' ? 'purchase_order' : 'sale_order')!.rows(world)
    return rows.find(row => (row as { id: number }).id === businessId) ?? {}
  }
  if (type === '05') return subjectOf(world, '03', businessId)
  const car = world.of(cars).find(it => it.id === businessId)
  if (!car) return {}
  const { name: vehicleName, ...view } = carRow(world, car)
  return { ...view, vehicleName }
}

const documents = (call: Call) =>
  call.world.of(approvals).map(({ id, type, businessId, status, applyTime, applyUserId }) => ({
    ...subjectOf(call.world, type, businessId),
    ...{ id, type, status, statusName: statusNames[status - 1], applyTime },
    applyCode: `SP${id}`,
    applyUsername: nicknameOf(call, applyUserId),
  }))

// Leads and work orders that somebody wants to give up

const reviews = <Subject extends { sn: string; defeats: Defeat[] }>(
  subjects: Subject[],
  view: (subject: Subject) => object,
) =>
  subjects.flatMap(subject =>
    subject.defeats.map(({ id, status, applyTime, applyUser }) => ({
      ...view(subject),
      ...{ id, status, statusName: statusNames[status - 1], applyTime, applyUserName: applyUser },
      code: subject.sn,
    })),
  )
const ofCustomer = ({ customerPhoneNumber, intentionLevel, ...row }: ReturnType<typeof leadRow>) => ({
  ...row,
  customerPhone: customerPhoneNumber,
  customerLevel: intentionLevel,
})
const defeats = {
  '06': ({ world }: Call) =>
    reviews(world.of(purchaseLeads), lead => ofCustomer(leadRow(world, purchaseKind, lead))),
  '07': ({ world }: Call) =>
    reviews(world.of(tickets), ticket => {
      const { drivenDistance, ...row } = ticketRow(world, ticket)
      return { ...row, drivenDistance: drivenDistance && Number(drivenDistance) / 10000 }
    }),
  '08': ({ world }: Call) => reviews(world.of(saleLeads), lead => ofCustomer(leadRow(world, saleKind, lead))),
}

// The lists

interface Row {
  status: number
  applyTime: string
  storeId?: unknown
}

function found<Of extends Row>(call: Call, rows: Of[]): Of[] {
  const { status, storeIds, beginDate, endDate, order, keywords, regionId } = call.params as ApprovalQuery & {
    regionId?: unknown
  }
  // What waits for anybody, waits for whoever may see approvals.
  const wanted = status === 4 ? 1 : status
  return filtered(rows, { ...call, params: { keywords, regionId } })
    .filter(
      row =>
        (!wanted || row.status === wanted) &&
        (!storeIds?.length || storeIds.map(Number).includes(Number(row.storeId))) &&
        (!beginDate || row.applyTime.slice(0, 10) >= beginDate) &&
        (!endDate || row.applyTime.slice(0, 10) <= endDate),
    )
    .toSorted((a, b) => (order === 'asc' ? 1 : -1) * a.applyTime.localeCompare(b.applyTime))
}

on.post('erp-manage-approval/v1/approvalBusinesses/pageList', call => {
  const rows = documents(call).filter(({ type }) => type === call.params.type)
  const { data: list, total } = paged(found(call, rows), call.params).fields
  return envelope({ data: { list, total } })
})
const lists = {
  '06': 'erp-manage-opportunity/v1/purchaseLeadDefeat',
  '07': 'erp-manage-ticket/v1/ticketDefeat',
  '08': 'erp-manage-opportunity/v1/saleLeadDefeat',
} as const
for (const [type, path] of Object.entries(lists)) {
  on.post(`${path}/appPageList`, call => paged(found(call, defeats[type as '06'](call)), call.params))
}

const titles: Record<ApprovalType, string> = {
  '01': '采购审批',
  '02': '销售定价审批',
  '03': '销售审批',
  '04': '采购退车审批',
  '05': '销售退车审批',
  '06': '采购线索战败审批',
  '07': '评估工单战败审批',
  '08': '销售线索战败审批',
}
on.post('erp-manage-approval/v1/approvalBusinesses/typeList', call => {
  const waiting = { ...call, params: { status: 4 } }
  const ofDocuments = found(waiting, documents(call))
  return (Object.keys(titles) as ApprovalType[]).toSorted().map(type => ({
    type,
    title: titles[type],
    num:
      type in defeats
        ? found(waiting, defeats[type as '06'](call)).length
        : ofDocuments.filter(row => row.type === type).length,
  }))
})
