import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback, modal } from './feedback'
import { getPageStack, getTopPage, handleBackPress, openScreen, startNavigation } from './navigator'
import PageStack from './PageStack.vue'

vi.mock('./history', () => ({ startHistory: () => '', syncHistory: async () => {} }))

const createRoute = (path: string) => ({ path, meta: {}, window: { navigationBarTitleText: path } })
/** Resolves when the code of the next screen has loaded. */
let codeLoaded = Promise.resolve()
const getOpenScreens = () => getPageStack().map(({ route }) => route)

beforeEach(async () => {
  mount(PageStack)
  await startNavigation({
    routes: ['/home', '/record', '/form', '/message'].map(createRoute),
    loadScreen: () => codeLoaded.then(() => ({ render: () => null })),
    startUrl: '/home',
    leaveApp: () => {},
  })
  await openScreen('/record')
  await openScreen('/form')
})

test('back presses while another screen is loading close no screen', async () => {
  let finishLoading = () => {}
  codeLoaded = new Promise(resolve => (finishLoading = resolve))
  const moves = [openScreen('/message'), handleBackPress(), handleBackPress()]
  finishLoading()
  await Promise.all(moves)
  expect(getOpenScreens()).toEqual(['home', 'record', 'form', 'message'])
})

test('when another screen opens, questions about the previous one close, but messages stay open', async () => {
  const confirmation = modal({ content: '是否确认删除？' })
  void modal({ content: '支付成功', showCancel: false })
  void modal({ content: '您有新的任务', staysOnLeave: true })
  await openScreen('/message')
  expect(feedback.modals.map(({ content }) => content)).toEqual(['支付成功', '您有新的任务'])
  expect(await confirmation).toBeUndefined()
})

test('a user who presses the back key several times while a form closes leaves only the form', async () => {
  getTopPage()!.state.closesSoon = true
  await handleBackPress()
  await handleBackPress()
  expect(getOpenScreens()).toEqual(['home', 'record'])
})
