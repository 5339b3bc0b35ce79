import { expect, test, vi } from 'vitest'
import { routes } from '@/routes'
import type { Page } from '@/runtime'
import { baseTool, defaultTool, tabbarToolAll } from '@/store/tools'
import { openTool } from './openTool'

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
