import { expect, test, vi } from 'vitest'
import { getShareInfo } from '@/common/api/module/carManage'
import { routes } from '@/routes'
import type { Page } from '@/runtime'
import { useUserInfoStore, type ToolItem } from '@/store'
import { baseTool, defaultTool, tabbarToolAll } from '@/store/tools'
import { openTool } from './openTool'

vi.mock('@/common/api/module/carManage')

test('every tool opens a screen that exists', () => {
  const open = vi.fn()
  const groups = [...baseTool, ...tabbarToolAll, { title: '', children: defaultTool }]
  const tools = groups.flatMap(group => group.children)
  // The native app opens the tools of these two types.
  const toolsWithScreen = tools.filter(({ type }) => type !== '4S_WB' && type !== 'smallMarket')
  for (const tool of toolsWithScreen) openTool({ open } as unknown as Page, tool, '工具')
  expect(open).toHaveBeenCalledTimes(toolsWithScreen.length)
  const paths = routes.map(({ path }) => path)
  expect(open.mock.calls.map(([path]) => path).filter(path => !paths.includes(path))).toEqual([])
  expect(open).toHaveBeenCalledWith(expect.stringMatching(/manageMarket$/), { marketType: 'douyin' })
})

test('the online shop opens once after several taps, and not at all if the user has left the screen', async () => {
  useUserInfoStore().userInfo.id = 1
  const { hostCalls } = window as unknown as { hostCalls: { name: string }[] }
  const countOpenedPrograms = () => hostCalls.filter(({ name }) => name === 'launchWXMiniProgram').length
  const response = { code: '00000', data: { originalId: 'gh', pagePath: 'p' } } as never
  vi.mocked(getShareInfo).mockResolvedValue(response)
  const shop = { type: 'smallMarket' } as ToolItem
  const waitForResponses = () => new Promise(resolve => setTimeout(resolve, 20))
  for (const isTop of [true, true, false]) {
    openTool({ isTop: () => isTop } as Page, shop, '工具')
    openTool({ isTop: () => isTop } as Page, shop, '工具')
    await waitForResponses()
  }
  expect(countOpenedPrograms()).toBe(2)
})
