import { defineStore } from 'pinia'
import type { IndexMenu } from '@/common/api/types/system'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { same } from '@/common/helpers/same'
import { settings } from '@/settings'
import { baseTool, defaultTool, tabbarToolAll, type ToolGroup, type ToolItem } from './tools'

const homeToolCount = 4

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
    /** The tiles of the home screen: the first permitted tools, or the user's choice. */
    homeTool: [] as ToolItem[],
    /** The permitted tools of the tools tab. */
    tabbarTool: [] as ToolGroup[],
  }),
  actions: {
    initManageTool() {
      this.manageTool = permitted(baseTool)
      this.homeTool = this.manageTool.flatMap(group => group.children).slice(0, homeToolCount)
      this.tabbarTool = permitted(tabbarToolAll)
    },
    /** The user's own choice, if there is one. */
    takeMenu(menu: IndexMenu | null) {
      if (!menu?.isSetMenu) return
      const tools = this.manageTool.flatMap(group => group.children)
      // The one tool without a code is saved as null.
      this.changeHomeTool(
        menu.menuList.flatMap(({ menuCode }) => tools.filter(it => same(it.code, menuCode))),
      )
    },
    changeHomeTool(tools: ToolItem[]) {
      this.homeTool = tools
    },
  },
})
