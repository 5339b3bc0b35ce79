import { purchaseLeadEvents, saleLeadEvents } from '@/manageClue/events'
import { dealEvents } from '@/manageOrder/events'
import { ticketEvents } from '@/manageWorkOrder/events'

declare module '@/runtime' {
  interface AppEvents {
    /** A reviewer has approved or rejected. Screens that show this approval reload it. */
    onApprovalDetailRefresh: []
    /** Reloads the lists of approvals. */
    onRefreshApprovalList: []
    /** Reloads the numbers of approvals on the first screen of the approval module. */
    onRefreshManage: []
  }
}

/** Refresh events after a review. A review also changes the order, car, lead or ticket that was reviewed. */
export const approvalEvents = [
  'onApprovalDetailRefresh',
  'onRefreshApprovalList',
  'onRefreshManage',
  ...dealEvents,
  ...purchaseLeadEvents,
  ...saleLeadEvents,
  ...ticketEvents,
] as const
