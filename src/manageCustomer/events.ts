/**
 * Adds refresh events that carry no arguments to the shared event map.
 */
declare module '@/runtime' {
  interface AppEvents {
    onRefreshCustomerDetail: []
    onRefreshCustomerList: []
    onRefreshTagList: []
  }
}
