import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { confirmExistingEntry } from './forms'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user creates a quotation with a loan once although the response was lost, finds it with its car and shares it', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageCar/carDetail/carDetail?id=1', {
    user: 'sales',
  })
  const car = screen('manageCar/carDetail/carDetail')
  const savedBodies: Record<string, unknown>[] = []
  page.on('request', request => {
    if (request.url().endsWith('vehicleQuotationPrices/save')) savedBodies.push(request.postDataJSON())
  })
  await car.getByRole('button', { name: '新增报价' }).tap()

  const form = screen('manageCar/carAddOffer/carAddOffer')
  await waitBetweenTaps()
  await form.getByRole('button', { name: '选择', exact: true }).tap()
  const customerPicker = screen('manageCar/carAddOffer/carAddOfferCustomer')
  await waitBetweenTaps()
  await customerPicker.getByRole('button', { name: '搜索' }).tap()
  const search = screen('manageCar/carAddOffer/carAddOfferCustomerSearch')
  await search.getByRole('searchbox').fill('徐明')
  await search.getByRole('button', { name: '搜索' }).tap()
  await search.getByRole('radio', { name: '徐明' }).tap()
  await search.getByRole('button', { name: '确定' }).tap()
  await customerPicker.waitFor({ state: 'detached' })

  await form.getByLabel('报价单有效期').fill('9')
  await form.getByLabel('综合服务费').fill('1200.999')
  await form.getByLabel('线索来源').tap()
  await page.getByRole('radio', { name: '电话咨询' }).tap()
  await form.getByRole('button', { name: '展开' }).first().tap()
  await form.getByLabel('金融购车价').fill('100000')
  await form.getByLabel('产品名称').fill('车贷分期')
  // The loan details are incomplete. Their section opens again to show the error.
  await form.getByRole('button', { name: '收起' }).tap()
  await form.getByRole('button', { name: '提交' }).tap()
  await page.getByText('请选择贷款期限').first().waitFor()
  await form.getByLabel('贷款期限').tap()
  await page.getByRole('radio', { name: '36期' }).tap()
  await form.getByLabel('首付款').fill('30000')
  await form.getByLabel('月利率').fill('0.5')
  await expect.poll(() => form.getByPlaceholder('系统自动计算').inputValue()).toBe('2129.54')
  await page.locator('.app-sheet').waitFor({ state: 'detached' })
  await form.getByLabel('贷款期限').tap()
  await page.getByRole('radio', { name: '24期' }).tap()
  await expect.poll(() => form.getByPlaceholder('系统自动计算').inputValue()).toBe('3102.44')

  const loseResponse = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await page.route('**/vehicleQuotationPrices/save', loseResponse, { times: 1 })
  await form.getByRole('button', { name: '提交' }).tap()
  await waitForToast(page, '网络请求失败')
  await form.getByRole('button', { name: '提交' }).tap()
  await confirmExistingEntry(page, '徐明')
  await form.waitFor({ state: 'detached' })
  await car.getByText('报价单', { exact: true }).first().tap()
  await car.getByText('共 2 条报价信息').waitFor()
  await waitBetweenTaps()
  const detailRequest = page.waitForRequest(/vehicleQuotationPrices\/\d/)
  await car.getByText('31200.99元').tap()
  const quotation = screen('manageCar/carAddOffer/carAddOfferDetail')
  await quotation.getByText('致徐明').waitFor()
  await quotation.getByText('3102.44元').waitFor()
  await quotation.getByText(/^\s*按揭首付合计：31200.99元/).waitFor()
  expect(savedBodies).toHaveLength(1)
  expect(savedBodies[0]).toMatchObject({
    validDays: 7,
    customerId: 11,
    loanTerm: 24,
    totalPayment: '250200.99',
    mortgageDownPayment: '31200.99',
  })

  await waitBetweenTaps()
  const [, quotationId] = /Prices\/(\d+)/.exec((await detailRequest).url())!
  const shareInfoRequest = page.waitForRequest('**/getShareInfo?*')
  await quotation.getByRole('button', { name: '分享' }).tap()
  const quotationType = 6
  expect((await shareInfoRequest).url()).toContain(`businessId=${quotationId}&businessType=${quotationType}`)
  const shareRequest = page.waitForRequest(/share\/shareSucceed/)
  await page.getByRole('button', { name: '微信' }).tap()
  expect((await shareRequest).postDataJSON()).toMatchObject({ path: 'wx' })
  await page.getByText('您有一份报价单请查收').waitFor()
  await page.getByText('取消').tap()
  await page.locator('.van-overlay').tap({ position: { x: 9, y: 9 } })
  await screen('manageCar/carAddOffer/carAddOfferShare').waitFor({ state: 'detached' })
})
