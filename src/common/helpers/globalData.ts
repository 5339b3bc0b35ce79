/** What every screen may read and the home screen writes. */
export const globalData = {
  /** The user's view of the cars in stock. */
  zaiKuListId: '',
}
