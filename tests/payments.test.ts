import { expect, inject, test } from 'vitest'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

/** Opens the web page of the report service. The user orders reports there and pays for them in the app. */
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
    payButton: payment.getByRole('button', { name: '确认支付' }),
    dialog: page.locator('.host-dialog'),
    /** Orders a report on the web page and selects how to pay for it. */
    async orderReport(report: string, method?: string) {
      await waitBetweenTaps()
      await web.getByText(`支付${report}`).tap()
      if (method) await payment.getByText(method).tap()
    },
    /** Waits until the payment has succeeded and the web page shows this text. */
    async expectPaid(textOnWebPage: string) {
      await page.getByText('支付成功').waitFor()
      await page.getByText('确定', { exact: true }).tap()
      await payment.waitFor({ state: 'detached' })
      await web.getByText(textOnWebPage).waitFor()
    },
  }
}

test('a user pays for reports with points, a report package, WeChat and Alipay, and balance, package and records match', async () => {
  const { page, screen, waitBetweenTaps, web, payment, payButton, dialog, orderReport, expectPaid } =
    await openReports()
  await orderReport('事故报告', '账户余额820分')
  await payButton.tap()
  await expectPaid('事故报告查询记录')

  await orderReport('出险报告')
  await payment.getByText('查询余1次').waitFor()
  await payButton.tap()
  await expectPaid('已支付（套餐）')

  await orderReport('维保报告', '微信支付')
  await payButton.tap()
  await dialog.getByText('取消').tap()
  await waitForToast(page, '支付失败')
  await waitBetweenTaps()
  await payButton.tap()
  await dialog.getByText('支付', { exact: true }).tap()
  await expectPaid('已支付（微信）')
  await orderReport('维保报告', '支付宝支付')
  await payButton.tap()
  await dialog.getByText('支付', { exact: true }).tap()
  await expectPaid('已支付（支付宝）')

  await orderReport('出险报告')
  await payment.getByText('账户余额800分').waitFor()
  await payButton.tap()
  await waitForToast(page, '套餐次数不足')
  await waitBetweenTaps()
  await payment.getByLabel('维保出险套餐').tap()
  const packageForm = screen('manageOther/manageSetMeal/manageSetMeal')
  await packageForm.getByRole('button', { name: '出险套餐' }).tap()
  await packageForm.getByText('立即支付').tap()
  await waitForToast(page, '请勾选产品协议')
  await packageForm.getByText('已阅读并同意').tap()
  await packageForm.getByText('门店充值').tap()
  await waitBetweenTaps()
  await packageForm.getByText('立即支付').tap()
  await waitForToast(page, '请选择门店')
  await waitBetweenTaps()
  await packageForm.getByText('选择门店').tap()
  const stores = screen('manageCommon/commonChooseStore/commonChooseStore')
  for (const text of ['华东大区', '杭州西湖店', '确定']) await stores.getByText(text).tap()
  await stores.waitFor({ state: 'detached' })
  await waitBetweenTaps()
  await packageForm.getByText('立即支付').tap()
  const orderRequest = page.waitForRequest(/CreateProductPackageOrder/)
  await page.getByText('确定', { exact: true }).tap()
  expect((await orderRequest).postDataJSON().param).toMatchObject({ buyType: 2, subId: 101, memberId: 9001 })
  await dialog.getByText('支付', { exact: true }).tap()
  await packageForm.waitFor({ state: 'detached' })
  await payment.getByText('查询余10次').waitFor()
  await payment.getByLabel('返回').tap()

  await waitBetweenTaps()
  await web.getByText('积分充值').tap()
  const pointsForm = screen('pages/myPayment/integralManage/integralManage')
  await pointsForm.getByText('自定义').tap()
  await pointsForm.getByLabel('充值金额').fill('49')
  await pointsForm.getByText('立即支付').tap()
  await waitForToast(page, '请输入50-2000整数')
  await pointsForm.getByLabel('充值金额').fill('60.5')
  await waitBetweenTaps()
  const rechargeRequest = page.waitForRequest(/PointTrechargeCreateOrder/)
  await pointsForm.getByText('￥60 立即支付').tap()
  expect((await rechargeRequest).postDataJSON()).toMatchObject({ memberShipID: 9001 })
  await dialog.getByText('支付', { exact: true }).tap()
  await pointsForm.waitFor({ state: 'detached' })

  await web.getByText('积分充值').tap()
  await pointsForm.getByText('860').waitFor()
  await pointsForm.getByText('明细').tap()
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

test('a user pays with points again after a lost response, and the points are spent only once', async () => {
  const { page, postToStandIn, holdRequests, waitBetweenTaps, payment, payButton, orderReport, expectPaid } =
    await openReports()
  const spendingUrl = 'saaswebapi/api/Pay/GetConsumeRecordsModelByMemberID'
  const rejectSpendingRecords = () =>
    postToStandIn('standin/failures', { [spendingUrl]: { code: -1, msg: '无权限' } })
  await rejectSpendingRecords()
  await orderReport('维保报告', '账户余额820分')
  let requestCount = 0
  await page.route(/UnionOrderStrByOrderNo$/, async route => {
    requestCount++
    await route.fetch()
    await route.fulfill({ status: 504, json: { code: -1 } })
  })
  await payButton.tap()
  await waitForToast(page, '错误码：504')
  await waitBetweenTaps()
  await payButton.tap()
  await page.getByText('无法确认上次支付是否成功').waitFor()
  await page.locator('.modal').getByText('取消').tap()
  // Before the app pays again it checks the spending records. It waits for the connection and then finds the payment.
  await postToStandIn('standin/failures', {})
  await page.context().setOffline(true)
  await waitBetweenTaps()
  await payButton.tap()
  await page.getByText('加载中').waitFor()
  await page.context().setOffline(false)
  await expectPaid('已支付（积分）')
  expect(requestCount).toBe(1)

  // The user leaves the payment and orders the same report again, before the spending records have loaded.
  await orderReport('维保报告', '账户余额795分')
  const releaseRequests = await holdRequests(`**/${spendingUrl}*`)
  await payButton.tap()
  await waitForToast(page, '错误码：504')
  await payment.getByLabel('返回').tap()
  await payment.waitFor({ state: 'detached' })
  await orderReport('维保报告', '积分支付')
  await payButton.tap()
  releaseRequests()
  await expectPaid('已支付（积分）')
  expect(requestCount).toBe(2)

  // A report that was paid with a report package has no entry in the spending records, which only contain points. So the
  // app can't know whether this report was paid.
  await postToStandIn('standin/failures', { [spendingUrl]: { code: 0, data: [] } })
  await orderReport('出险报告')
  await payment.getByText('查询余1次').waitFor()
  await payButton.tap()
  await waitForToast(page, '错误码：504')
  await waitBetweenTaps()
  await payButton.tap()
  await page.getByText('无法确认上次支付是否成功').waitFor()
  expect(requestCount).toBe(3)
})

test("a user goes back before the order has loaded, and the payment dialog doesn't open", async () => {
  const { page, holdRequests, payment, payButton, dialog, orderReport } = await openReports()
  await orderReport('维保报告', '微信支付')
  const orderUrl = /GetUnionOrderStrByOrderNo$/
  const releaseRequests = await holdRequests(orderUrl)
  await Promise.all([page.waitForRequest(orderUrl), payButton.tap()])
  await page.goBack()
  await payment.waitFor({ state: 'detached' })
  await Promise.all([page.waitForResponse(orderUrl), releaseRequests()])
  await page.getByText('加载中').waitFor({ state: 'detached' })
  expect(await dialog.count()).toBe(0)
})

test.each([
  ['维保查询', 'wbsearchsingle'],
  ['出险查询', 'cxsearchsingle'],
  ['事故查询', 'sgsearchsingle'],
])(
  'a user chooses "%s" for a car, and this search opens with the VIN of the car',
  async (report, webPage) => {
    const carRoute = 'manageCar/carDetail/carDetail'
    const { page, screen } = await openPhone(`/${carRoute}?id=5`)
    const vinText = await screen(carRoute)
      .getByText(/VIN：\w{17}/)
      .innerText()
    await screen(carRoute).getByText('立即查询').tap()
    const [searchPage] = await Promise.all([
      page.context().waitForEvent('page'),
      page.getByRole('button', { name: report }).tap(),
    ])
    await expect.poll(() => searchPage.url()).toContain(webPage)
    expect(searchPage.url()).toContain(`vin=${vinText.replace('VIN：', '')}&`)
  },
)
