import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { fillInPayment } from './forms'
import { openPhone, useBrowser } from './phone'

useBrowser()

async function openPayments() {
  const { page, screen, waitBetweenTaps } = await openPhone(
    '/manageOrder/orderPurchaseDetail/orderPurchaseDetail?id=2',
  )
  const order = screen('manageOrder/orderPurchaseDetail/orderPurchaseDetail')
  const payments = screen('manageOrder/orderPaymentHandle/orderPaymentHandle')
  const form = screen('manageOrder/orderPaymentAdd/orderPaymentAdd')
  async function fillIn(type: string, amount: number, isLast = false) {
    await waitBetweenTaps()
    await payments.getByText('新增付款').tap()
    await fillInPayment(form, '付款', type, amount, isLast)
  }
  await order.getByText('付款处理').tap()
  return { page, order, payments, form, fillIn }
}

test('a car is paid in two parts, and a nervous finger pays none of them twice', async () => {
  const { page, order, payments, form, fillIn } = await openPayments()
  const due = payments.locator('.amount-due b')
  const price = parseInt(await due.innerText())

  for (const [type, amount, left] of [
    ['定金', 5000, price - 5000],
    ['尾款', price - 5000, 0],
  ] as const) {
    await fillIn(type, amount, !left)
    const tapTwice = () =>
      form.getByText('保存').evaluate((button: HTMLElement) => [1, 2].forEach(() => button.click()))
    await tapTwice()
    await page.getByText('新增付款成功！').waitFor()
    await tapTwice()
    await form.waitFor({ state: 'detached' })
    await expect.poll(() => due.innerText()).toBe(`${left}元`)
  }
  expect(await payments.locator('.payment-card h2').allTextContents()).toEqual(['尾款', '定金'])
  // What is paid in full is closed.
  await payments.getByText('已付款').first().waitFor()
  expect(await payments.getByRole('button', { name: /删除|新增付款/ }).count()).toBe(0)

  await page.goBack()
  await order.getByText('付款记录').tap()
  await expect
    .poll(() => order.locator('.payment-card b').allTextContents())
    .toEqual([`${price - 5000}元`, '5000元'])
})

test('a payment whose answer got lost is booked once, also beside an equal one', async () => {
  const { page, payments, form, fillIn } = await openPayments()
  const save = form.getByText('保存')
  const lines = () => payments.locator('.payment-card').count()
  await fillIn('定金', 5000)
  await save.tap()
  await form.waitFor({ state: 'detached' })

  for (const [hasArrived, next, booked] of [
    [false, save, 2],
    [true, save, 3],
    [true, form.getByLabel('返回'), 4],
  ] as const) {
    await fillIn('定金', 5000)
    const lose = async (route: Route) => {
      if (hasArrived) await route.fetch()
      await route.abort()
    }
    await page.route('**/savePayment', lose, { times: 1 })
    await save.tap()
    await page.getByText('网络请求失败！').waitFor()
    await next.tap()
    // One that was booked before looks the same: the user knows whether his has arrived.
    if (next === save) {
      const question = page.getByRole('alertdialog').filter({ hasText: '已提交“定金 5000元”' })
      await question.getByText(hasArrived ? '不提交' : '再次提交', { exact: true }).tap()
    }
    await form.waitFor({ state: 'detached' })
    await expect.poll(lines).toBe(booked)
  }
})
