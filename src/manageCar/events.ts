declare module '@/runtime' {
  interface AppEvents {
    /** A car has changed: its details, the lists, the counts of the stock home. */
    onRefreshCarInfo: []
    onCarListRefresh: []
    onChangeCarManageRefresh: []
    /** The views of a list type were edited or sorted anew. */
    onChangeListSort: []
  }
}

/** What every change of a car announces. */
export const carEvents = ['onRefreshCarInfo', 'onCarListRefresh', 'onChangeCarManageRefresh'] as const
