import { expect, inject, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

/** A phone that shows the web page of the report service, whose links are paid in the app. */
async function openReports() {
  const { origin } = new URL(inject('app'))
  const url = encodeURIComponent(`${origin}/standin/common/4sstoremaintenance/index.html`)
  const phone = await openPhone(`/pages/webview/webviewUrlNoNavigation?url=${url}`)
  const { page, screen, waitBetweenTaps } = phone
  const web = page.frameLocator('iframe')
  const payment = screen('pages/myPayment/paymentDetail/paymentDetail')
  return {
    ...phone,
    web,
    payment,
    button: payment.getByRole('button', { name: '确认支付' }),
    dialog: page.locator('.host-dialog'),
    async order(report: string, method?: string) {
      await waitBetweenTaps()
      await web.getByText(`支付${report}`).tap()
      if (method) await payment.getByText(method).tap()
    },
    async succeeds(record: string) {
      await page.getByText('支付成功').waitFor()
      await page.getByText('确定', { exact: true }).tap()
      await payment.waitFor({ state: 'detached' })
      await web.getByText(record).waitFor()
    },
  }
}

test('reports are paid by points, package, WeChat and Alipay; balance, uses and records agree', async () => {
  const { page, screen, waitBetweenTaps, web, payment, button, dialog, order, succeeds } = await openReports()
  await order('事故报告', '账户余额820分')
  await button.tap()
  await succeeds('事故报告查询记录')

  await order('出险报告')
  await payment.getByText('查询余1次').waitFor()
  await button.tap()
  await succeeds('已支付（套餐）')

  await order('维保报告', '微信支付')
  await button.tap()
  await dialog.getByText('取消').tap()
  await page.getByText('支付失败').waitFor()
  await waitBetweenTaps()
  await button.tap()
  await dialog.getByText('支付', { exact: true }).tap()
  await succeeds('已支付（微信）')
  await order('维保报告', '支付宝支付')
  await button.tap()
  await dialog.getByText('支付', { exact: true }).tap()
  await succeeds('已支付（支付宝）')

  await order('出险报告')
  await payment.getByText('账户余额800分').waitFor()
  await button.tap()
  await page.getByText('套餐次数不足').waitFor()
  await waitBetweenTaps()
  await payment.getByLabel('维保出险套餐').tap()
  const meals = screen('manageOther/manageSetMeal/manageSetMeal')
  await meals.getByRole('button', { name: '出险套餐' }).tap()
  await meals.getByText('已阅读并同意').tap()
  await meals.getByText('立即支付').tap()
  await page.getByText('确定', { exact: true }).tap()
  await dialog.getByText('支付', { exact: true }).tap()
  await meals.waitFor({ state: 'detached' })
  await payment.getByText('查询余10次').waitFor()
  await payment.getByLabel('返回').tap()

  await waitBetweenTaps()
  await web.getByText('积分充值').tap()
  const account = screen('pages/myPayment/integralManage/integralManage')
  await account.getByText('自定义').tap()
  await account.getByLabel('充值金额').fill('49')
  await account.getByText('立即支付').tap()
  await page.getByText('请输入50-2000整数').waitFor()
  await account.getByLabel('充值金额').fill('60.5')
  await waitBetweenTaps()
  await account.getByText('￥60 立即支付').tap()
  await dialog.getByText('支付', { exact: true }).tap()
  await account.waitFor({ state: 'detached' })

  await web.getByText('积分充值').tap()
  await account.getByText('860').waitFor()
  await account.getByText('明细').tap()
  const records = screen('pages/myPayment/integralManage/integraDetail')
  await records.getByText('+60').waitFor()
  await records.getByText('消费').tap()
  await expect
    .poll(() => records.locator('li').allInnerTexts())
    .toEqual(
      expect.arrayContaining([
        expect.stringMatching(/套餐抵扣1次[^]*-0/),
        expect.stringMatching(/事故报告[^]*-20/),
      ]),
    )
})

test('points whose answer got lost are not spent again', async () => {
  const { page, postToStandIn, holdRequests, waitBetweenTaps, payment, button, order, succeeds } =
    await openReports()
  const expenses = 'saaswebapi/api/Pay/GetConsumeRecordsModelByMemberID'
  const refuse = () => postToStandIn('standin/failures', { [expenses]: { code: -1, msg: '无权限' } })
  await refuse()
  await order('维保报告', '账户余额820分')
  let sent = 0
  await page.route(/UnionOrderStrByOrderNo$/, async request => {
    sent++
    await request.fetch()
    await request.fulfill({ status: 504, json: { code: -1 } })
  })
  await button.tap()
  await page.getByText('错误码：504').waitFor()
  await waitBetweenTaps()
  await button.tap()
  await page.getByText('无法确认上次支付是否成功').waitFor()
  await page.locator('.modal').getByText('取消').tap()
  // Once the expenses can be read they tell that it was paid. In a break nothing is asked before that.
  await postToStandIn('standin/failures', {})
  await page.context().setOffline(true)
  await waitBetweenTaps()
  await button.tap()
  await page.getByText('加载中').waitFor()
  await page.context().setOffline(false)
  await succeeds('已支付（积分）')
  expect(sent).toBe(1)

  // Nor by whoever opens the order again, and is faster than the expenses.
  await order('维保报告', '账户余额795分')
  const answer = await holdRequests(`**/${expenses}*`)
  await button.tap()
  await page.getByText('错误码：504').waitFor()
  await payment.getByLabel('返回').tap()
  await payment.waitFor({ state: 'detached' })
  await order('维保报告', '积分支付')
  await button.tap()
  answer()
  await succeeds('已支付（积分）')
  expect(sent).toBe(2)

  // That no points were spent says nothing of a package.
  await postToStandIn('standin/failures', { [expenses]: { code: 0, data: [] } })
  await order('出险报告')
  await payment.getByText('查询余1次').waitFor()
  await button.tap()
  await page.getByText('错误码：504').waitFor()
  await waitBetweenTaps()
  await button.tap()
  await page.getByText('无法确认上次支付是否成功').waitFor()
  expect(sent).toBe(3)
})

test('who goes back before the order has come is not asked to pay for it', async () => {
  const { page, holdRequests, payment, button, dialog, order } = await openReports()
  await order('维保报告', '微信支付')
  const orders = /GetUnionOrderStrByOrderNo$/
  const answer = await holdRequests(orders)
  await Promise.all([page.waitForRequest(orders), button.tap()])
  await page.goBack()
  await payment.waitFor({ state: 'detached' })
  await Promise.all([page.waitForResponse(orders), answer()])
  await page.getByText('加载中').waitFor({ state: 'detached' })
  expect(await dialog.count()).toBe(0)
})
