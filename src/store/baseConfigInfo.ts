import { defineStore } from 'pinia'
import type { IndexMenu } from '@/common/api/types/system'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { looseEqual } from '@/common/helpers/looseEqual'
import { storage } from '@/host/storage'
import { settings } from '@/settings'
import { baseTool, defaultTool, tabbarToolAll, type ToolGroup, type ToolItem } from './tools'

const homeToolCount = 4
export const menuKey = '_qd_home_menu_'

/** The groups with the tools that the user may use; an empty group does not appear. */
const permitted = (groups: ToolGroup[]): ToolGroup[] =>
  groups
    .map(({ title, children }) => ({
      title,
      children: children.filter(({ perm }) => !perm || isHaveAuthority(perm)),
    }))
    .filter(({ children }) => children.length)

export const useBaseConfigInfoStore = defineStore('baseConfigInfo', {
  state: () => ({
    defaultTool,
    customerServicePhone: settings.customerServicePhone,
    /** The permitted tools of the tools screen. */
    manageTool: [] as ToolGroup[],
    /** The permitted tools of the tools tab. */
    tabbarTool: [] as ToolGroup[],
    /** What the user has chosen for the home screen, as it was last known; undefined before. */
    menu: storage.get<IndexMenu>(menuKey),
  }),
  getters: {
    /** The tiles of the home screen: the user's choice, or the first permitted tools. */
    homeTool({ manageTool, menu }): ToolItem[] {
      const tools = manageTool.flatMap(group => group.children)
      if (!menu?.isSetMenu) return menu ? tools.slice(0, homeToolCount) : []
      // The one tool without a code is saved as null.
      return (menu.menuList ?? []).flatMap(({ menuCode }) =>
        tools.filter(it => looseEqual(it.code, menuCode)),
      )
    },
  },
  actions: {
    initManageTool() {
      this.manageTool = permitted(baseTool)
      this.tabbarTool = permitted(tabbarToolAll)
    },
    setMenu(menu: IndexMenu | null) {
      this.menu = menu ?? { isSetMenu: false, menuList: [] }
      storage.set(menuKey, this.menu)
    },
    changeHomeTool(tools: ToolItem[]) {
      this.setMenu({ isSetMenu: true, menuList: tools.map(({ code = null }) => ({ menuCode: code })) })
    },
  },
})
