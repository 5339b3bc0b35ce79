import { purchaseLeadEvents, saleLeadEvents } from '@/manageClue/events'
import { dealEvents } from '@/manageOrder/events'
import { ticketEvents } from '@/manageWorkOrder/events'

declare module '@/runtime' {
  interface AppEvents {
    /** A reviewer has decided on an approval. Reloads the screen that shows it. */
    onApprovalDetailRefresh: []
    /** Reloads the lists of approvals. */
    onRefreshApprovalList: []
    /** Reloads the number of approvals on the module home. */
    onRefreshManage: []
  }
}

/** Emitted after each review. It also changes the order, car, lead or ticket that the approval belongs to. */
export const approvalEvents = [
  'onApprovalDetailRefresh',
  'onRefreshApprovalList',
  'onRefreshManage',
  ...dealEvents,
  ...purchaseLeadEvents,
  ...saleLeadEvents,
  ...ticketEvents,
] as const
