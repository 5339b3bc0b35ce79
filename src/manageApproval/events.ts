import { purchaseLeadEvents, saleLeadEvents } from '@/manageClue/events'
import { dealEvents } from '@/manageOrder/events'
import { ticketEvents } from '@/manageWorkOrder/events'

declare module '@/runtime' {
  interface AppEvents {
    /** Something was decided: an open record, the lists and the centre follow. */
    onApprovalDetailRefresh: []
    onRefreshApprovalList: []
    onRefreshManage: []
  }
}

/** What a decision announces: what it is about changes with it. */
export const approvalEvents = [
  'onApprovalDetailRefresh',
  'onRefreshApprovalList',
  'onRefreshManage',
  ...dealEvents,
  ...purchaseLeadEvents,
  ...saleLeadEvents,
  ...ticketEvents,
] as const
