declare module '@/runtime' {
  interface AppEvents {
    /** A finance product was added, changed or deleted. */
    onRefreshFinanceProductList: []
  }
}
