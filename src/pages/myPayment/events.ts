declare module '@/runtime' {
  interface AppEvents {
    /** The user has bought a report package. */
    onChangeWBMeal: []
  }
}
