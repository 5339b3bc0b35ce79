import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

/** Drags a row by its handle over another one. */
async function drag(page: Page, list: Locator, from: string, to: string) {
  const middle = async (name: string) => {
    const row = list.locator('li', { hasText: name }).locator('.sort-handle')
    const { x, y, width, height } = (await row.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  const [start, end] = [await middle(from), await middle(to)]
  await page.mouse.move(start.x, start.y)
  await page.mouse.down()
  await page.mouse.move(end.x, end.y + Math.sign(end.y - start.y) * 10, { steps: 10 })
  await page.mouse.up()
}

test('a new view stands on the home of its module, in the order that was dragged, with its own filter', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageCar/carManage/carManage')
  const part = (name: string) => screen(`manageCommon/commonConfigure/commonConfigure${name}`)
  const save = async (name: string) => {
    await waitBetweenTaps()
    await part(name).getByText('保存', { exact: true }).tap()
  }
  const home = screen('manageCar/carManage/carManage')
  await home.getByText('列表管理').first().tap()
  await part('List').getByText('新建列表').tap()
  await part('ListAdd').getByPlaceholder('请输入').fill('周末特价')

  await part('ListAdd').getByText('个筛选项').tap()
  await part('FilterFields').getByText('设置筛选项').tap()
  const fields = part('FilterFieldsSet')
  await fields.getByLabel('移除库存状态').waitFor()
  while ((await fields.getByLabel(/^移除/).count()) > 2) await fields.getByLabel(/^移除/).last().tap()
  await save('FilterFieldsSet')
  await part('FilterFields').getByText('已预订').tap()
  // What the view has now is not what the service knows: still each field stands in one of the two lists.
  await part('FilterFields').getByText('设置筛选项').tap()
  await fields.getByText('2/24', { exact: true }).waitFor()
  await fields.getByText('22/24').waitFor()
  await save('FilterFieldsSet')
  await save('FilterFields')
  await part('ListAdd').getByText('已设置2个筛选项').waitFor()
  await save('ListAdd')

  const list = part('List')
  await list.getByText('周末特价').waitFor()
  const first = async () => (await list.locator('li b').allInnerTexts()).slice(0, 3).join()
  /** The list can be dragged only when its library has arrived. */
  const dragTo = (from: string, to: string, order: string) =>
    expect
      .poll(async () => {
        if ((await first()) !== order) await drag(page, list, from, to)
        return first()
      })
      .toBe(order)
  await dragTo('待定价', '在库', '待定价,在库,待入库')
  await waitBetweenTaps()
  await dragTo('在库', '待入库', '待定价,待入库,在库')
  await waitBetweenTaps()
  await list.getByLabel('返回').tap()

  await home.getByText('周末特价').waitFor()
  const placeOf = async (name: string) => (await home.innerText()).indexOf(name)
  await expect.poll(async () => (await placeOf('待入库')) - (await placeOf('待定价'))).toBeGreaterThan(0)
  const shown = await home.innerText()
  expect(/(\d+)\s*周末特价/.exec(shown)?.[1]).toBe(/(\d+)\s*已预订/.exec(shown)?.[1])
})

test('a refused removal changes nothing, neither here nor on the home of the module', async () => {
  const { page, screen, postToStandIn, waitBetweenTaps } = await openPhone('/manageCar/carManage/carManage')
  const home = screen('manageCar/carManage/carManage')
  const list = screen('manageCommon/commonConfigure/commonConfigureList')
  await home.getByText('列表管理').first().tap()
  const view = list.locator('li', { hasText: '已售' })
  await view.waitFor()
  await waitBetweenTaps()
  await postToStandIn('standin/failures', {
    'erp-manage-config/v1/list/6': { code: 'A0400', msg: '列表使用中' },
  })
  const asked: string[] = []
  page.on('request', request => asked.push(`${request.method()} ${new URL(request.url()).pathname}`))
  await view.getByText('删除').tap()
  await page.getByText('列表使用中').waitFor()
  await list.getByLabel('返回').tap()
  await list.waitFor({ state: 'detached' })
  expect(asked.filter(it => it.includes('/v1/list'))).toEqual([expect.stringMatching(/^DELETE .*list\/6$/)])
})
