import { mount } from '@vue/test-utils'
import { vi } from 'vitest'
import { Page, pageKey, type PageNavigator } from '@/runtime/page'

/**
 * Calls composables inside of a mounted screen, because they need its page and lifecycle. Returns their result, the
 * page, the mocked functions that open and close screens, and `leave`, which closes the screen.
 */
export function runOnPage<Result>(setup: () => Result, query: Record<string, string> = {}) {
  const moves = {
    top: () => page,
    open: vi.fn(),
    replace: vi.fn(),
    back: vi.fn(),
    close: vi.fn(),
  } satisfies PageNavigator
  const route = { path: '/test/screen', meta: {}, window: { navigationBarTitleText: '标题' } }
  const page: Page = new Page(route, query, {}, moves)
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
