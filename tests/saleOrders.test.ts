import { expect, test } from 'vitest'
import { fillInPayment, createFormFiller } from './forms'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('the price of a car is collected in two parts, each booked once, and proved by photos', async () => {
  const { page, screen, setPickedPhotos, waitBetweenTaps } = await openPhone(
    '/manageOrder/orderSalesDetail/orderSalesDetail?id=1',
  )
  const hub = screen('manageOrder/orderSalesDetail/orderSalesDetail')
  await hub.getByText('收款处理').tap()
  const handling = screen('manageOrder/orderSalesCollectionHandle/orderSalesCollectionHandle')
  await handling.getByText('140000元').first().waitFor()

  // An older list that overtook a newer one would wipe out photos.
  let [underWay, atOnce] = [0, 0]
  await page.route('**/receiptVoucher', async route => {
    atOnce = Math.max(atOnce, ++underWay)
    await waitBetweenTaps()
    underWay--
    await route.continue()
  })
  await setPickedPhotos('left_anterior_45', 'right_rear_45', 'front')
  await handling.getByLabel('添加照片').tap()
  await handling.getByText('从相册选择').tap()
  await expect.poll(() => handling.getByLabel('查看照片').count()).toBe(3)

  const form = screen('manageOrder/orderSalesCollectionHandle/orderSalesCollectionAdd')
  async function collect(type: string, amount: string, isLast: boolean) {
    await waitBetweenTaps()
    await handling.getByText('新增收款').tap()
    await fillInPayment(form, '收款', type, amount, isLast)
    const save = form.getByText('保存')
    await save.tap()
    await save.tap({ force: true, timeout: 500 }).catch(() => {})
    await form.waitFor({ state: 'detached' })
  }
  await collect('定金', '1000.55', false)
  await handling.getByText('138999.45元').waitFor()
  await collect('尾款', '138999.45', true)

  await handling.getByText('已收款', { exact: true }).first().waitFor()
  expect(await handling.locator('.amount-due').innerText()).toMatch(/^0元/)
  expect(await handling.locator('.payment-card').count()).toBe(2)
  await handling.getByText('新增收款').waitFor({ state: 'detached' })
  await handling.getByText('共3张').waitFor()
  expect(atOnce).toBe(1)

  await handling.getByLabel('返回').tap()
  await hub.getByText('收款记录').tap()
  await hub.getByText('1000.55元').waitFor()
  await hub.getByText('共3张').waitFor()
})

test('two phones prove a collection by a photo each, and a sum that has grown meanwhile is asked about', async () => {
  const sale = 'manageOrder/orderSalesDetail/orderSalesCollectionApply'
  const one = await openPhone(`/${sale}?id=3`)
  const other = await openPhone(`/${sale}?id=3`, { world: one.world })
  await other.page.getByLabel('添加照片').waitFor()
  for (const { page, setPickedPhotos } of [one, other]) {
    await setPickedPhotos('front')
    await page.getByLabel('添加照片').tap()
    await page.getByText('从相册选择').tap()
    await page.getByLabel('查看照片').first().waitFor()
  }
  await expect.poll(() => other.page.getByLabel('查看照片').count()).toBe(2)

  await other.waitBetweenTaps()
  await other.page.getByText('添加收款项目').tap()
  const item = other.screen('manageOrder/orderSalesDetail/orderSalesCollectionApplyAdd')
  const { fill, choose } = createFormFiller(item)
  await choose('收款类型', '定金')
  await choose('申请日期', '确定')
  await fill('收款金额', 5000)
  await item.getByText('保存').tap()
  await item.waitFor({ state: 'detached' })

  await one.page.getByText('申请收款', { exact: true }).last().tap()
  await one.page.getByText('现合计5000元').waitFor()
  await one.page.getByText('取消', { exact: true }).tap()
  await one.screen(sale).getByText('5000元', { exact: true }).waitFor()
})
