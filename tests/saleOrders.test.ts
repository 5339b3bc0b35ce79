import { expect, test } from 'vitest'
import { fillInPayment } from './forms'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('the price of a car is collected in two parts, each booked once, and proved by photos', async () => {
  const { page, screen, picks, pause } = await openPhone(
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
    await pause()
    underWay--
    await route.continue()
  })
  await picks('left_anterior_45', 'right_rear_45', 'front')
  await handling.getByLabel('添加照片').tap()
  await handling.getByText('从相册选择').tap()
  await expect.poll(() => handling.getByLabel('查看照片').count()).toBe(3)

  const form = screen('manageOrder/orderSalesCollectionHandle/orderSalesCollectionAdd')
  async function collect(type: string, amount: string, isLast: boolean) {
    await pause()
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
