import { expect, test, vi } from 'vitest'
import { getShareInfo } from '@/common/api/module/carManage'
import { routes } from '@/routes'
import type { Page } from '@/runtime'
import { useUserInfoStore, type ToolItem } from '@/store'
import { baseTool, defaultTool, tabbarToolAll } from '@/store/tools'
import { openTool } from './openTool'

vi.mock('@/common/api/module/carManage')

test('every tool leads to a screen that exists', () => {
  const open = vi.fn()
  const groups = [...baseTool, ...tabbarToolAll, { title: '', children: defaultTool }]
  const tools = groups.flatMap(group => group.children)
  // The others open in the native app.
  const ours = tools.filter(({ type }) => type !== '4S_WB' && type !== 'smallMarket')
  for (const tool of ours) openTool({ open } as unknown as Page, tool, '工具')
  expect(open).toHaveBeenCalledTimes(ours.length)
  const paths = routes.map(({ path }) => path)
  expect(open.mock.calls.map(([path]) => path).filter(path => !paths.includes(path))).toEqual([])
  expect(open).toHaveBeenCalledWith(expect.stringMatching(/manageMarket$/), { marketType: 'douyin' })
})

test('the shop opens once, however often it was tapped while its answer was late, and not for who has left', async () => {
  useUserInfoStore().userInfo.id = 1
  const { hostCalls } = window as unknown as { hostCalls: { name: string }[] }
  const opened = () => hostCalls.filter(({ name }) => name === 'launchWXMiniProgram').length
  const answer = { code: '00000', data: { originalId: 'gh', pagePath: 'p' } } as never
  vi.mocked(getShareInfo).mockResolvedValue(answer)
  const shop = { type: 'smallMarket' } as ToolItem
  const settled = () => new Promise(resolve => setTimeout(resolve, 20))
  for (const isTop of [true, true, false]) {
    openTool({ isTop: () => isTop } as Page, shop, '工具')
    openTool({ isTop: () => isTop } as Page, shop, '工具')
    await settled()
  }
  expect(opened()).toBe(2)
})
