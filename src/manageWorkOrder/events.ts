declare module '@/runtime' {
  interface AppEvents {
    onRefreshTicketDetail: []
    onRefreshTicket: []
    /** The numbers of tickets on the home screen of the ticket module have changed. */
    onChangeAssessManageRefresh: []
    onRefreshFollowUp: []
    onRefreshValuation: []
    onRefreshQuotation: []
    onRefreshTicketCarDetail: []
  }
}

/** The events to emit after a ticket has changed. */
export const ticketEvents = [
  'onRefreshTicketDetail',
  'onRefreshTicket',
  'onChangeAssessManageRefresh',
] as const
