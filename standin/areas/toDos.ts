import { envelope, on, getPage, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { today } from '../records/log'
import { filterPerms } from '../records/institution'

/** A to-do. `date` is the day on which it is due. */
export interface Task {
  title: string
  date: string
  row: object
}

/**
 * The kinds of to-dos, numbered from 1. The user sees a kind with the permission `perm`. `count` is the field with
 * the number of to-dos.
 */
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

/** The to-dos that match the requested region, store and keywords, the most urgent first. */
export function getOpenTasks(call: ApiCall, tasks: Tasks): Task[] {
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
 * Adds the to-dos of a module: `addToDos(6, 'erp-manage-approval/v2/approvalBusinesses', call => …)`. They are shown
 * in the list of their kind and on home, and are counted. With `totalInside`, the endpoint returns the total inside
 * of `data`.
 */
export function addToDos(type: number, path: string, tasks: Tasks, { totalInside = false } = {}): void {
  tasksByType.set(type, tasks)
  on.post(`${path}/taskPageList`, call => {
    const all = getOpenTasks(call, tasks)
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

/** The to-dos of all kinds that the user can see. */
export const getOpenToDos = (call: ApiCall) =>
  kinds.flatMap(({ perm, count }, index) => {
    if (!filterPerms(call.world, call.userId, [perm]).length) return []
    const tasks = tasksByType.get(index + 1)
    return [{ type: index + 1, perm, count, tasks: tasks ? getOpenTasks(call, tasks) : [] }]
  })

on.get('erp-system/v1/tasks/count', call => {
  const shown = getOpenToDos(call)
  return {
    perms: shown.map(({ perm }) => perm),
    ...Object.fromEntries(shown.map(({ count, tasks }) => [count, tasks.length])),
  }
})
