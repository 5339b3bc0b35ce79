import dayjs from 'dayjs'
import { FollowUpLeadType } from '@/common/api/types/biManage'
import { LeadStatus } from '@/common/api/types/clueManage'
import { on, type ApiCall } from '../api'
import { today } from '../records/log'
import { toLeadRow, purchaseKind, saleKind } from './leads'
import { addToDos, getOpenTasks, ToDoType, type Task } from './toDos'

/** Returns a function that creates a to-do for each open purchase lead, or for each open sales lead. */
const createLeadTasks =
  (kind: typeof purchaseKind | typeof saleKind) =>
  ({ world }: ApiCall): Task[] =>
    // The casts are safe, because this function only uses fields that purchase leads and sales leads have in common.
    world
      .get(kind.leads as typeof purchaseKind.leads)
      .filter(({ status }) => status === LeadStatus.open)
      .map(lead => {
        const row = toLeadRow(world, kind as typeof purchaseKind, lead)
        // A lead without a planned follow-up is due today.
        const date = row.nextFollowupTime || today()
        return { title: `跟进${kind.title}：${row.customerName ?? ''}`, date, row }
      })

const purchaseTasks = createLeadTasks(purchaseKind)
const saleTasks = createLeadTasks(saleKind)
addToDos(ToDoType.purchaseLeads, 'erp-manage-opportunity/v2/purchaseLeads', purchaseTasks)
addToDos(ToDoType.saleLeads, 'erp-manage-opportunity/v2/saleLeads', saleTasks)

/** Returns how many leads each staff member has to follow up today, tomorrow, or is late with. */
on.get('erp-manage-bi/v1/followUpLeads/statistics', call => {
  const getOpenLeads = (getTasks: typeof purchaseTasks) =>
    getOpenTasks(call, getTasks).map(({ row }) => row as ReturnType<typeof toLeadRow>)
  const openPurchaseLeads = getOpenLeads(purchaseTasks)
  const openSaleLeads = getOpenLeads(saleTasks)
  const countOverdue = (leads: typeof openSaleLeads) => leads.filter(lead => lead.overdueDays).length

  const isAboutSales = Number(call.params.type) === FollowUpLeadType.saleLeads
  const followUps = (isAboutSales ? openSaleLeads : openPurchaseLeads).map(lead => ({
    consultantName: lead.followerName || '待派发',
    day: lead.nextFollowupTime || '',
  }))
  const consultantNames = [...new Set(followUps.map(it => it.consultantName))]
  const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD')
  return {
    purchaseLeadOverdueCount: countOverdue(openPurchaseLeads),
    saleLeadOverdueCount: countOverdue(openSaleLeads),
    list: consultantNames.map(consultantName => {
      const days = followUps.filter(it => it.consultantName === consultantName).map(it => it.day)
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
