declare module '@/runtime' {
  interface AppEvents {
    /** A package of reports was bought. */
    onChangeWBMeal: []
  }
}
