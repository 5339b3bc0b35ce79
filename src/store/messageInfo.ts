import { defineStore } from 'pinia'

/** The message tab stores its last content under this key, to show it while the current messages load. */
export const messageInfoKey = '_qd_message_info_'

/** The number on a tab of the tab bar. */
interface TabBadge {
  /** Index of the tab: 2 is the message tab. */
  index: number | null
  text: string | number
}

export const useMessageInfoStore = defineStore('messageInfo', {
  state: () => ({
    tabBadge: { index: null, text: '' } as TabBadge,
    /** Whether the app is in the foreground. */
    isAppShow: true,
  }),
  actions: {
    setTabBadge(badge: TabBadge) {
      this.tabBadge = badge
    },
  },
})
