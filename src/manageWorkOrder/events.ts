declare module '@/runtime' {
  interface AppEvents {
    onRefreshTicketDetail: []
    onRefreshTicket: []
    /** The counts of the work orders' home. */
    onChangeAssessManageRefresh: []
    onRefreshFollowUp: []
    onRefreshValuation: []
    onRefreshQuotation: []
    onRefreshTicketCarDetail: []
  }
}

export const ticketEvents = [
  'onRefreshTicketDetail',
  'onRefreshTicket',
  'onChangeAssessManageRefresh',
] as const
