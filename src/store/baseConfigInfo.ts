import { defineStore } from 'pinia'
import { settings } from '@/settings'
import type { ToolGroup, ToolItem } from './types'

export const useBaseConfigInfoStore = defineStore('baseConfigInfo', {
  state: () => ({
    customerServicePhone: settings.customerServicePhone,
    /** The permitted tools of the tools screen. */
    manageTool: [] as ToolGroup[],
    /** The tiles of the home screen. */
    homeTool: [] as ToolItem[],
    /** The permitted tools of the tools tab. */
    tabbarTool: [] as ToolGroup[],
  }),
  actions: {
    changeHomeTool(tools: ToolItem[]) {
      this.homeTool = tools
    },
  },
})
