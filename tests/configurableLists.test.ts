import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

/** Moves a row of a list by dragging its handle to another row. */
async function dragRow(page: Page, list: Locator, from: string, to: string) {
  const getHandleCenter = async (name: string) => {
    const row = list.locator('li', { hasText: name }).locator('.sort-handle')
    const { x, y, width, height } = (await row.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  const [start, end] = [await getHandleCenter(from), await getHandleCenter(to)]
  await page.mouse.move(start.x, start.y)
  await page.mouse.down()
  await page.mouse.move(end.x, end.y + Math.sign(end.y - start.y) * 10, { steps: 10 })
  await page.mouse.up()
}

test('a user creates a view with its own filter and changes the order, and the module home shows both', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageCar/carManage/carManage')
  const getScreen = (name: string) => screen(`manageCommon/commonConfigure/commonConfigure${name}`)
  const save = async (name: string) => {
    await waitBetweenTaps()
    await getScreen(name).getByText('保存', { exact: true }).tap()
  }
  const moduleHome = screen('manageCar/carManage/carManage')
  await moduleHome.getByText('列表管理').first().tap()
  await getScreen('List').getByText('新建列表').tap()
  await getScreen('ListAdd').getByPlaceholder('请输入').fill('周末特价')

  await getScreen('ListAdd').getByText('个筛选项').tap()
  await getScreen('FilterFields').getByText('设置筛选项').tap()
  const fields = getScreen('FilterFieldsSet')
  await fields.getByLabel('移除库存状态').waitFor()
  const removeButtons = fields.getByLabel(/^移除/)
  for (let count = await removeButtons.count(); count > 2; count--) {
    await removeButtons.last().tap()
    await expect.poll(() => removeButtons.count()).toBe(count - 1)
  }
  await save('FilterFieldsSet')
  await getScreen('FilterFields').getByText('已预订').tap()
  // The new filter isn't saved on the server yet. The screen must still show each field in one of its two lists.
  await getScreen('FilterFields').getByText('设置筛选项').tap()
  await fields.getByText('2/24', { exact: true }).waitFor()
  await fields.getByText('22/24').waitFor()
  await save('FilterFieldsSet')
  await save('FilterFields')
  await getScreen('ListAdd').getByText('已设置2个筛选项').waitFor()
  await save('ListAdd')

  const list = getScreen('List')
  await list.getByText('周末特价').waitFor()
  const getFirstNames = async () => (await list.locator('li b').allInnerTexts()).slice(0, 3).join()
  /** Repeats the drag until the order has changed, because the library for it loads after the list. */
  const dragUntil = (from: string, to: string, order: string) =>
    expect
      .poll(async () => {
        if ((await getFirstNames()) !== order) await dragRow(page, list, from, to)
        return getFirstNames()
      })
      .toBe(order)
  await dragUntil('待定价', '在库', '待定价,在库,待入库')
  await waitBetweenTaps()
  await dragUntil('在库', '待入库', '待定价,待入库,在库')
  await waitBetweenTaps()
  await list.getByLabel('返回').tap()

  await moduleHome.getByText('周末特价').waitFor()
  const findPosition = async (name: string) => (await moduleHome.innerText()).indexOf(name)
  await expect
    .poll(async () => (await findPosition('待入库')) - (await findPosition('待定价')))
    .toBeGreaterThan(0)
  const homeText = await moduleHome.innerText()
  expect(/(\d+)\s*周末特价/.exec(homeText)?.[1]).toBe(/(\d+)\s*已预订/.exec(homeText)?.[1])
})

test("a user can't delete the default view or a view that is in use, and the app doesn't reload the views", async () => {
  const { page, screen, postToStandIn, waitBetweenTaps, waitForResponses } = await openPhone(
    '/manageCar/carManage/carManage',
  )
  const moduleHome = screen('manageCar/carManage/carManage')
  const list = screen('manageCommon/commonConfigure/commonConfigureList')
  await moduleHome.getByText('列表管理').first().tap()
  const view = list.locator('li', { hasText: '已售' })
  await view.waitFor()
  const defaultView = list.locator('li', { hasText: '在库' })
  expect(await defaultView.getByRole('button').allInnerTexts()).toEqual(['复制'])
  await waitBetweenTaps()
  await postToStandIn('standin/failures', {
    'erp-manage-config/v1/list/6': { code: 'A0400', msg: '列表使用中' },
  })
  const requests: string[] = []
  page.on('request', newRequest =>
    requests.push(`${newRequest.method()} ${new URL(newRequest.url()).pathname}`),
  )
  await view.getByText('删除').tap()
  await waitForToast(page, '列表使用中')
  await list.getByLabel('返回').tap()
  await list.waitFor({ state: 'detached' })
  await waitForResponses()
  expect(requests.filter(request => request.includes('/v1/list'))).toEqual([
    expect.stringMatching(/^DELETE .*list\/6$/),
  ])
})
