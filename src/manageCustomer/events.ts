declare module '@/runtime' {
  interface AppEvents {
    onRefreshCustomerDetail: []
    onRefreshCustomerList: []
    onRefreshTagList: []
  }
}

export const customerEvents = ['onRefreshCustomerDetail', 'onRefreshCustomerList'] as const
