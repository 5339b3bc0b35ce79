import { defineStore } from 'pinia'

/** Under it the message tab keeps what it showed last. */
export const messageInfoKey = '_qd_message_info_'

interface TabBadge {
  /** Place in the tab bar: 2 is the message tab. */
  index: number | null
  text: string | number
}

export const useMessageInfoStore = defineStore('messageInfo', {
  state: () => ({
    tabBadge: { index: null, text: '' } as TabBadge,
    /** True while the app is in the foreground. */
    isAppShow: true,
  }),
  actions: {
    setTabBadge(badge: TabBadge) {
      this.tabBadge = badge
    },
  },
})
