import { envelope, on, getPage, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { today } from '../records/log'
import { filterPerms } from '../records/institution'

/** Something to do, by the day on which it is due. */
export interface Task {
  title: string
  date: string
  row: object
}

/** The kinds of the to-do screen, from 1, with the code that shows them and the field of their count. */
const kinds = [
  { perm: 'clew:manage:purchase', count: 'purchaseLeadTaskCount' },
  { perm: 'clew:manage:sale', count: 'saleLeadTaskCount' },
  { perm: 'ticket:manage', count: 'ticketTaskCount' },
  { perm: 'auction:manage', count: 'auctionTaskCount' },
  { perm: 'accreditation:manage', count: 'accreditationTaskCount' },
  { perm: 'approval:manage', count: 'approvalTaskCount' },
  { perm: 'finance:manage:purchase', count: 'purchaseFinanceTaskCount' },
  { perm: 'finance:manage:sale', count: 'saleFinanceTaskCount' },
]

type Tasks = (call: ApiCall) => Task[]
const tasksByType = new Map<number, Tasks>()

/** Those of the stores and words that the query names, the most urgent first. */
export function open(call: ApiCall, tasks: Tasks): Task[] {
  const { storeId, regionId, keywords } = call.params
  const all = tasks(call)
  const rows = new Set<object>(
    filterRows(
      all.map(it => it.row),
      { ...call, params: { storeId, regionId, keywords } },
    ),
  )
  return all.filter(it => rows.has(it.row)).toSorted((a, b) => a.date.localeCompare(b.date))
}

/**
 * An area adds what it has to do: `addToDos(6, 'erp-manage-approval/v2/approvalBusinesses', call => …)`. It then
 * stands in the list of its kind, in the counts and on home. Some services tell the number of all inside `data`.
 */
export function addToDos(type: number, path: string, tasks: Tasks, { totalInside = false } = {}): void {
  tasksByType.set(type, tasks)
  on.post(`${path}/taskPageList`, call => {
    const all = open(call, tasks)
    const due = all.filter(it => it.date === today())
    const overdue = all.filter(it => it.date < today())
    const shown = [all, due, overdue][Number(call.params.status)] ?? all
    const { data: list, total } = getPage(
      shown.map(it => it.row),
      call.params,
    ).fields
    const data = { list, todayCount: due.length, overdueCount: overdue.length }
    return envelope(totalInside ? { data: { ...data, total } } : { data, total })
  })
}

/** What is to do of each kind that the user may see. */
export const openToDos = (call: ApiCall) =>
  kinds.flatMap(({ perm, count }, at) => {
    if (!filterPerms(call.world, call.userId, [perm]).length) return []
    const tasks = tasksByType.get(at + 1)
    return [{ type: at + 1, perm, count, tasks: tasks ? open(call, tasks) : [] }]
  })

on.get('erp-system/v1/tasks/count', call => {
  const shown = openToDos(call)
  return {
    perms: shown.map(({ perm }) => perm),
    ...Object.fromEntries(shown.map(({ count, tasks }) => [count, tasks.length])),
  }
})
