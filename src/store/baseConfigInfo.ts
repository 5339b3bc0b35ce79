import { defineStore } from 'pinia'
import type { IndexMenu } from '@/common/api/types/system'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { looseEqual } from '@/common/helpers/looseEqual'
import { storage } from '@/host/storage'
import { settings } from '@/settings'
import { baseTool, defaultTool, tabbarToolAll, type ToolGroup, type ToolItem } from './tools'

/** How many tools the home screen shows if the user has not chosen any. */
const defaultToolCount = 4
export const menuKey = '_qd_home_menu_'

/** Returns the tools that the user may use, in their groups. Groups without such tools are left out. */
const getPermittedTools = (groups: ToolGroup[]): ToolGroup[] =>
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
    /** The tools on the tools screen that the user may use. */
    manageTool: [] as ToolGroup[],
    /** The tools on the tools tab that the user may use. */
    tabbarTool: [] as ToolGroup[],
    /** The tools that the user has chosen for the home screen. Undefined until they have loaded for the first time. */
    menu: storage.get<IndexMenu>(menuKey),
  }),
  getters: {
    /** The tools on the home screen: those that the user has chosen, otherwise the first ones that they may use. */
    homeTool({ manageTool, menu }): ToolItem[] {
      const permittedTools = manageTool.flatMap(group => group.children)
      // The user's choice has not loaded yet.
      if (!menu) return []
      if (!menu.isSetMenu) return permittedTools.slice(0, defaultToolCount)
      // The tool without a code (金融方案) is saved as null. `looseEqual` also finds that one.
      return (menu.menuList ?? []).flatMap(({ menuCode }) =>
        permittedTools.filter(tool => looseEqual(tool.code, menuCode)),
      )
    },
  },
  actions: {
    /** Updates the tools that the user may use. Called when the user's permissions have loaded. */
    initManageTool() {
      this.manageTool = getPermittedTools(baseTool)
      this.tabbarTool = getPermittedTools(tabbarToolAll)
    },
    /** Stores which tools the home screen shows. Null means that the user has not chosen any. */
    setMenu(menu: IndexMenu | null) {
      this.menu = menu ?? { isSetMenu: false, menuList: [] }
      storage.set(menuKey, this.menu)
    },
    /** Shows the tools that the user has chosen on the home screen. */
    changeHomeTool(tools: ToolItem[]) {
      this.setMenu({ isSetMenu: true, menuList: tools.map(({ code = null }) => ({ menuCode: code })) })
    },
  },
})
