import { mount } from '@vue/test-utils'
import { vi } from 'vitest'
import { Page, pageKey, type PageNavigator } from '@/runtime/page'

/** Runs composables as a screen's setup would; gives what they return and the page they live on. */
export function runOnPage<Result>(setup: () => Result, query: Record<string, string> = {}) {
  const moves = {
    top: () => page,
    open: vi.fn(),
    replace: vi.fn(),
    back: vi.fn(),
    close: vi.fn(),
  } satisfies PageNavigator
  const entry = { path: '/test/screen', meta: {}, window: { navigationBarTitleText: '标题' } }
  const page: Page = new Page(entry, query, {}, moves)
  page.setScroller(document.createElement('div'))
  let result!: Result
  const screen = mount(
    {
      setup() {
        result = setup()
        return () => null
      },
    },
    { global: { provide: { [pageKey as symbol]: page } } },
  )
  return { result, page, moves, leave: () => screen.unmount() }
}
