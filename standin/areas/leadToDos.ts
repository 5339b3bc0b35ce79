import dayjs from 'dayjs'
import { on, type ApiCall } from '../api'
import { today } from '../records/log'
import { leadRow, purchaseKind, saleKind } from './leads'
import { addToDos, open, type Task } from './toDos'

const leadTasks =
  (kind: typeof purchaseKind | typeof saleKind) =>
  ({ world }: ApiCall): Task[] =>
    // One of the two: what is read here, both have.
    world
      .get(kind.leads as typeof purchaseKind.leads)
      .filter(it => it.status === 1)
      .map(lead => {
        const row = leadRow(world, kind as typeof purchaseKind, lead)
        // A lead that nobody has followed up yet is due at once.
        const date = row.nextFollowupTime || today()
        return { title: `跟进${kind.title}：${row.customerName ?? ''}`, date, row }
      })

const purchaseTasks = leadTasks(purchaseKind)
const saleTasks = leadTasks(saleKind)
addToDos(1, 'erp-manage-opportunity/v2/purchaseLeads', purchaseTasks)
addToDos(2, 'erp-manage-opportunity/v2/saleLeads', saleTasks)

/** How much each member of staff has to follow up. */
on.get('erp-manage-bi/v1/followUpLeads/statistics', call => {
  const [purchases, sales] = [open(call, purchaseTasks), open(call, saleTasks)]
  const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD')
  const shown = (Number(call.params.type) === 2 ? sales : purchases).map(({ row }) => {
    const { followerName, nextFollowupTime } = row as ReturnType<typeof leadRow>
    return { name: followerName || '待派发', next: nextFollowupTime }
  })
  const isLate = ({ row }: Task) => ((row as ReturnType<typeof leadRow>).overdueDays ?? 0) > 0
  return {
    purchaseLeadOverdueCount: purchases.filter(isLate).length,
    saleLeadOverdueCount: sales.filter(isLate).length,
    list: [...new Set(shown.map(it => it.name))].map(consultantName => {
      const days = shown.filter(it => it.name === consultantName).map(it => it.next || '')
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
