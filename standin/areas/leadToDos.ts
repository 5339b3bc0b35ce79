import dayjs from 'dayjs'
import { on, type ApiCall } from '../api'
import { today } from '../records/log'
import { toLeadRow, purchaseKind, saleKind } from './leads'
import { addToDos, getOpenTasks, type Task } from './toDos'

const createLeadTasks =
  (kind: typeof purchaseKind | typeof saleKind) =>
  ({ world }: ApiCall): Task[] =>
    // `kind` has one of two types. This function uses only fields that both have.
    world
      .get(kind.leads as typeof purchaseKind.leads)
      .filter(it => it.status === 1)
      .map(lead => {
        const row = toLeadRow(world, kind as typeof purchaseKind, lead)
        // A lead without a planned follow-up is due today.
        const date = row.nextFollowupTime || today()
        return { title: `跟进${kind.title}：${row.customerName ?? ''}`, date, row }
      })

const purchaseTasks = createLeadTasks(purchaseKind)
const saleTasks = createLeadTasks(saleKind)
addToDos(1, 'erp-manage-opportunity/v2/purchaseLeads', purchaseTasks)
addToDos(2, 'erp-manage-opportunity/v2/saleLeads', saleTasks)

/** How many leads each staff member has to follow up, and when. */
on.get('erp-manage-bi/v1/followUpLeads/statistics', call => {
  const [purchases, sales] = [getOpenTasks(call, purchaseTasks), getOpenTasks(call, saleTasks)]
  const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD')
  const followUps = (Number(call.params.type) === 2 ? sales : purchases).map(({ row }) => {
    const { followerName, nextFollowupTime } = row as ReturnType<typeof toLeadRow>
    return { name: followerName || '待派发', next: nextFollowupTime }
  })
  const isOverdue = ({ row }: Task) => ((row as ReturnType<typeof toLeadRow>).overdueDays ?? 0) > 0
  return {
    purchaseLeadOverdueCount: purchases.filter(isOverdue).length,
    saleLeadOverdueCount: sales.filter(isOverdue).length,
    list: [...new Set(followUps.map(it => it.name))].map(consultantName => {
      const days = followUps.filter(it => it.name === consultantName).map(it => it.next || '')
      return {
        consultantName,
        assignedPendingCount: days.filter(day => !day).length,
        todayFollowUpCount: days.filter(day => day === today()).length,
        tomorrowFollowUpCount: days.filter(day => day === tomorrow).length,
        overdueNotFollowedCount: days.filter(day => day && day < today()).length,
      }
    }),
  }
})
