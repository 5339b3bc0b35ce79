declare module '@/runtime' {
  interface AppEvents {
    /** Something was decided: an open record, the lists and the centre follow. */
    onApprovalDetailRefresh: []
    onRefreshApprovalList: []
    onRefreshManage: []
  }
}

/** What a decision announces, in the order of the service's own screens. */
export const approvalEvents = ['onApprovalDetailRefresh', 'onRefreshApprovalList', 'onRefreshManage'] as const
