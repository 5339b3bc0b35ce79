import { expect, test } from 'vitest'
import { fillInPayment, confirmExistingEntry } from './forms'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user collects a part of a price, and the order moves to the view of partly paid orders', async () => {
  const { page, screen, waitBetweenTaps, pullDown, changeResponses } = await openPhone(
    '/manageFinance/financeManage/financeManage',
  )
  const moduleHome = screen('manageFinance/financeManage/financeManage')
  const getCount = (view: string) => moduleHome.getByRole('button', { name: view }).locator('b').innerText()
  const countBefore = Number(await getCount('待收款'))
  await moduleHome.getByText('待收款').tap()
  const list = screen('manageFinance/financeList/financeSalesCollectionList')
  // At first, the server returns a reason why the user can't collect money yet.
  const reason = '请先完成销售审批'
  const orderUrl = /saleFinances\/\d+$/
  await changeResponses(orderUrl, body => (body.data.collectionEjectMessage = reason))
  await list.getByText('去处理').first().tap()
  const detail = screen('manageFinance/financeDetail/financeSalesCollectionDetail')
  await detail.getByText('已收金额：0万元').waitFor()
  await waitBetweenTaps()
  await detail.getByText('去处理').tap()
  await page.getByText(reason).waitFor()
  await page.unroute(orderUrl)
  await page.getByText('确定', { exact: true }).tap()
  // The collections haven't opened: the user can still pull down the screen of the order, which reloads the order.
  await Promise.all([page.waitForResponse(orderUrl), pullDown(detail)])
  await waitBetweenTaps()
  await detail.getByText('去处理').tap()
  await waitBetweenTaps()
  await page.getByText('新增收款').tap()
  const form = screen('manageOrder/orderSalesCollectionHandle/orderSalesCollectionAdd')
  await fillInPayment(form, '收款', '定金', 1000)
  await form.getByText('保存').tap()
  await form.waitFor({ state: 'detached' })

  await screen('manageOrder/orderSalesCollectionHandle/orderSalesCollectionHandle').getByLabel('返回').tap()
  await detail.getByText('已收金额：0.1万元').waitFor()
  await detail.locator('.payment-card').getByText('1000元').waitFor()
  await detail.getByLabel('返回').tap()
  await list.getByText(`共找到 ${countBefore - 1} 个订单`).waitFor()
  await list.getByLabel('返回').tap()
  await expect.poll(() => getCount('部分收款')).toBe('1')
})

test('a user calculates a loan for a car, and another finance product resets the terms of the first one', async () => {
  const { screen, waitBetweenTaps } = await openPhone('/manageCar/carDetail/carDetail?id=5')
  const car = screen('manageCar/carDetail/carDetail')
  await car.getByText('选择金融方案').tap()
  const form = screen('manageOther/manageFinanceCar/manageFinanceCar')
  const row = (label: string) => form.locator('.form-row', { hasText: label })
  const productPicker = screen('manageOther/manageFinanceSelect/manageFinanceSelect')
  async function chooseProduct(product: string) {
    await waitBetweenTaps()
    await row('金融方案').getByRole('button').tap()
    await productPicker.getByText(product).tap()
    await productPicker.waitFor({ state: 'detached' })
  }
  await chooseProduct('零首付专享')
  await row('车辆成交价').locator('input').fill('12.5')
  await row('首付比例').locator('input').fill('33')
  await row('首付金额').getByText('4.13万元').waitFor()
  await row('按揭期数').getByText('请选择').tap()
  await form.locator('.app-sheet').getByText('12期').tap()
  await row('月供').getByText('7644.60元').waitFor()

  await chooseProduct('车贷分期')
  await form.locator('td').getByText('36期').waitFor()
  await form.getByText('保存').tap()
  await form.getByText('请选择按揭期数').first().waitFor()
  await row('按揭期数').getByRole('button').tap()
  await form.locator('.app-sheet').getByText('24期').tap()
  const monthlyPayment = await row('月供').getByText(/\d元/).innerText()
  await form.getByText('保存').tap()
  await form.waitFor({ state: 'detached' })
  await car.getByText(`首付4.13万，月供${monthlyPayment}`).waitFor()
})

test('a user creates a finance product once although the response was lost, disables it and deletes it, and the list follows', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone(
    '/manageOther/manageFinanceList/manageFinanceList',
    {
      startsAtHome: true,
    },
  )
  const list = screen('manageOther/manageFinanceList/manageFinanceList')
  await list.getByText('新增').tap()
  const form = screen('manageOther/manageFinanceAdd/manageFinanceAdd')
  await form.locator('input').nth(0).fill('新方案')
  await form.locator('input').nth(1).fill('20')
  await form.locator('input').nth(2).fill('4500')
  let requestCount = 0
  await page.route(/financeProducts$/, async route => {
    requestCount++
    await route.fetch()
    await route.fulfill({ status: 504, json: { code: 'B0001' } })
  })
  await form.getByText('保存').tap()
  await waitForToast(page, '错误码：504')
  await waitBetweenTaps()
  await form.getByText('保存').tap()
  await confirmExistingEntry(page, '已提交“新方案”')
  await page.getByText('确定', { exact: true }).tap()
  await form.waitFor({ state: 'detached' })
  expect(requestCount).toBe(1)
  await list.getByText('共3个金融方案').waitFor()
  const card = list.locator('.record-card', { hasText: '新方案' })
  await card.getByText('禁用').tap()
  await page.getByText('确定', { exact: true }).tap()
  await card.getByText('启用').waitFor()
  await card.getByText('新方案').tap()
  const detail = screen('manageOther/manageFinanceDetail/manageFinanceDetail')
  await detail.getByText('启用').waitFor()
  await detail.getByText('最低首付比例：20%').waitFor()
  await detail.getByText('0.375%').waitFor()
  await page.route(/financeProducts\/\d+$/, async route => {
    await route.fetch()
    await route.abort()
  })
  await detail.getByText('删除').tap()
  await page.getByText('确定', { exact: true }).tap()
  await detail.waitFor({ state: 'detached' })
  await list.getByText('共2个金融方案').waitFor()
})

test.each([
  ['xuwenbo', '毛利：', '去处理'],
  ['caoxuemei', '去处理', '毛利：'],
])('%s sees "%s" for an order in the list of collections, but not "%s"', async (user, text, hiddenText) => {
  const route = 'manageFinance/financeList/financeSalesCollectionList'
  const { screen } = await openPhone(`/${route}?status=420`, { user, startsAtHome: true })
  const unpaidOrder = screen(route).locator('.record-card', { hasText: '未收款' }).first()
  await unpaidOrder.getByText(text).waitFor()
  expect(await unpaidOrder.getByText(hiddenText).count()).toBe(0)
})

test.each([
  ['purchaseFinances', 'PurchasePayment', 2, /getPayment\/5$/],
  ['saleFinances', 'SalesCollection', 1, /saleOrders\/5\/receivePayment$/],
] as const)(
  'an accountant enters a payment for the order, not for the finance record with another id (%s)',
  async (endpoint, kind, id, paymentsUrl) => {
    const route = `manageFinance/financeDetail/finance${kind}Detail`
    const { page, screen, restart, changeResponses } = await openPhone()
    // In the sample data, a finance record has the same id as its order.
    await changeResponses(`**/${endpoint}/${id}`, body =>
      Object.assign(body.data, { purchaseOrderId: 5, saleOrderId: 5 }),
    )
    await restart(`${route}?id=${id}`)
    await Promise.all([page.waitForRequest(paymentsUrl), screen(route).getByText('去处理').tap()])
  },
)

test('a store manager can read the finance products, but neither change nor delete them', async () => {
  const route = 'manageOther/manageFinanceList/manageFinanceList'
  const { screen } = await openPhone(`/${route}`, { user: 'shenguoqiang', startsAtHome: true })
  await screen(route).locator('.record-card').first().waitFor()
  const buttons = screen(route).locator('.record-card').getByRole('button')
  expect(await buttons.allTextContents()).toEqual([])
})
