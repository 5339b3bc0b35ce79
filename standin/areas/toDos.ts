import { DueFilter } from '@/common/api/types/common'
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

export const ToDoType = {
  purchaseLeads: 1,
  saleLeads: 2,
  tickets: 3,
  auction: 4,
  paperwork: 5,
  approvals: 6,
  payments: 7,
  collections: 8,
} as const

/**
 * The types of to-dos. Users need the permission `perm` to see them. `countField` is the field in which the response
 * contains their number.
 */
const toDoTypes = [
  { type: ToDoType.purchaseLeads, perm: 'clew:manage:purchase', countField: 'purchaseLeadTaskCount' },
  { type: ToDoType.saleLeads, perm: 'clew:manage:sale', countField: 'saleLeadTaskCount' },
  { type: ToDoType.tickets, perm: 'ticket:manage', countField: 'ticketTaskCount' },
  { type: ToDoType.auction, perm: 'auction:manage', countField: 'auctionTaskCount' },
  { type: ToDoType.paperwork, perm: 'accreditation:manage', countField: 'accreditationTaskCount' },
  { type: ToDoType.approvals, perm: 'approval:manage', countField: 'approvalTaskCount' },
  { type: ToDoType.payments, perm: 'finance:manage:purchase', countField: 'purchaseFinanceTaskCount' },
  { type: ToDoType.collections, perm: 'finance:manage:sale', countField: 'saleFinanceTaskCount' },
]

type GetTasks = (call: ApiCall) => Task[]
const taskGetters = new Map<number, GetTasks>()

/** Returns the to-dos that match the requested region, store and keywords. The most urgent to-do is the first. */
export function getOpenTasks(call: ApiCall, getTasks: GetTasks): Task[] {
  const { storeId, regionId, keywords } = call.params
  const tasks = getTasks(call)
  // `filterRows` only knows the rows of the to-dos. Afterwards, each to-do is found by its row.
  const rows: object[] = tasks.map(task => task.row)
  const matchingRows = new Set(filterRows(rows, { ...call, params: { storeId, regionId, keywords } }))
  return tasks.filter(task => matchingRows.has(task.row)).toSorted((a, b) => a.date.localeCompare(b.date))
}

/**
 * Returns only the to-dos that are due today, or only the overdue ones. `filter` is one of the codes in `DueFilter`,
 * otherwise all to-dos are returned.
 */
function filterByDate(tasks: Task[], filter: number): Task[] {
  if (filter === DueFilter.today) return tasks.filter(task => task.date === today())
  if (filter === DueFilter.overdue) return tasks.filter(task => task.date < today())
  return tasks
}

/**
 * Adds a type of to-dos: `addToDos(ToDoType.tickets, 'erp-manage-ticket/v2/tickets', call => …)`. The to-dos appear in
 * the list of their type and on home. If `totalInside` is true, the endpoint returns the number of all rows inside of
 * `data`.
 */
export function addToDos(type: number, path: string, getTasks: GetTasks, { totalInside = false } = {}): void {
  taskGetters.set(type, getTasks)
  on.post(`${path}/taskPageList`, call => {
    const tasks = getOpenTasks(call, getTasks)
    const rows = filterByDate(tasks, Number(call.params.status)).map(task => task.row)
    const { data: list, total } = getPage(rows, call.params).fields
    const data = {
      list,
      todayCount: filterByDate(tasks, DueFilter.today).length,
      overdueCount: filterByDate(tasks, DueFilter.overdue).length,
    }
    return envelope(totalInside ? { data: { ...data, total } } : { data, total })
  })
}

/** Returns the to-dos of all types that the user has the permission to see. */
export const getOpenToDos = (call: ApiCall) =>
  toDoTypes
    .filter(({ perm }) => filterPerms(call.world, call.userId, [perm]).length)
    .map(toDoType => {
      const getTasks = taskGetters.get(toDoType.type)
      return { ...toDoType, tasks: getTasks ? getOpenTasks(call, getTasks) : [] }
    })

on.get('erp-system/v1/tasks/count', call => {
  const toDos = getOpenToDos(call)
  const counts = toDos.map(({ countField, tasks }) => [countField, tasks.length])
  return { perms: toDos.map(({ perm }) => perm), ...Object.fromEntries(counts) }
})
