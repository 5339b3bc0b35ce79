declare module '@/runtime' {
  interface AppEvents {
    /** A loan plan was added or changed. */
    onRefreshFinanceProductList: []
  }
}
