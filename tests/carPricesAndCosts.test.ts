import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { confirmExistingEntry } from './forms'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user confirms the warning about a large price gap and adds costs once, and the car shows the price and the costs', async () => {
  const { page, screen, setPickedPhotos, waitBetweenTaps } = await openPhone(
    '/manageCar/carDetail/carDetail?id=4',
  )
  const car = screen('manageCar/carDetail/carDetail')
  const savedBodies: Record<string, unknown>[] = []
  page.on('request', request => {
    if (/salePricing\/save|saveCost$/.test(request.url())) savedBodies.push(request.postDataJSON())
  })

  await car.getByText('去定价').tap()
  const priceForm = screen('manageCar/carSalesPricing/carSalesPricing')
  const priceField = (label: string) => priceForm.locator('.form-row', { hasText: label }).locator('input')
  await priceField('零售价').fill('172000')
  await priceField('起拍价').fill('90000')
  await priceForm.getByText('提交').tap()
  await page.getByText('重新定价').tap()
  // The next save shows the warning again, and now the user confirms it.
  await priceForm.getByText('提交').tap()
  await page.getByText('确认定价').tap()
  await priceForm.waitFor({ state: 'detached' })
  expect(savedBodies.map(body => body.isSurePricing)).toEqual([0, 0, 1])
  await car.getByText('17.2万').first().waitFor()
  await car.getByText('销售定价记录').tap()
  const pricing = car.locator('.pricing-card').first()
  await expect.poll(() => pricing.textContent()).toMatch(/已定价.*零售价：172000元.*起拍价：90000元/s)
  await waitBetweenTaps()
  await pricing.getByText('定价明细').tap()
  const pricingDetail = screen('manageCar/carSalesPricing/carSalePricedetail')
  await pricingDetail.getByText(/^\s*顾问限价\(元\):\s*165000/).waitFor()
  await page.goBack()

  await waitBetweenTaps()
  await car.getByRole('button', { name: '更多' }).tap()
  await page.getByText('费用申请', { exact: true }).tap()
  const costForm = screen('manageCar/carCostApply/carCostApply')
  const costItemForm = screen('manageCar/carCostApply/carCostApplyAdd')
  const submitTwice = (form: typeof costForm) =>
    form.getByText('提交').evaluate((button: HTMLElement) => [1, 2].forEach(() => button.click()))
  for (const amount of ['350', '1000']) {
    await waitBetweenTaps()
    await costForm.getByText('添加费用项目').tap()
    await costItemForm.getByText('请选择').tap()
    await page.locator('.app-sheet').getByText('确定').tap()
    await costItemForm.locator('input').fill(amount)
    await submitTwice(costItemForm)
    await costItemForm.waitFor({ state: 'detached' })
  }
  await costForm.getByText('1350元').waitFor()
  await setPickedPhotos('front')
  const uploadResponse = page.waitForResponse('**/file/upload')
  await costForm.getByLabel('添加照片').tap()
  await page.getByText('从相册选择').tap()
  const { data: photo } = await (await uploadResponse).json()
  await costForm.getByLabel('查看照片').waitFor()
  // The response is lost, and the user submits the costs again.
  const loseResponse = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await page.route('**/saveCost', loseResponse, { times: 1 })
  await submitTwice(costForm)
  await waitForToast(page, '网络请求失败')
  await submitTwice(costForm)
  await confirmExistingEntry(page, /350元.*1000元|1000元.*350元/)
  await costForm.waitFor({ state: 'detached' })
  expect(savedBodies).toHaveLength(4)

  await car.getByText('内部价格').tap()
  // The total contains 660元 of earlier costs.
  await car.getByText('0.201万').waitFor()
  await car.getByText('起拍价：9万').waitFor()
  await car.getByText('费用申请记录').tap()
  await car.getByText('350元').tap()
  await costForm.getByLabel('删除照片').tap()
  await costForm.getByText('提交').tap()
  await costForm.waitFor({ state: 'detached' })
  expect(savedBodies.at(-1)).toMatchObject({ imageList: [], imageDeleteIds: [photo.id] })
  // The total no longer contains a cost that was deleted.
  await car.getByText('删除', { exact: true }).first().tap()
  await page.getByText('确定', { exact: true }).tap()
  await car.getByText('0.066万').waitFor()
})

test("a user can't set another price of a car while the last one is waiting for approval", async () => {
  const { page, screen, waitForResponses } = await openPhone('/manageCar/carDetail/carDetail?id=5')
  const menu = page.getByRole('dialog', { name: '更多操作' })
  await screen('manageCar/carDetail/carDetail').getByRole('button', { name: '更多' }).tap()
  await menu.getByText('销售定价', { exact: true }).tap()
  await menu.waitFor({ state: 'hidden' })
  await waitForResponses()
  expect(await screen('manageCar/carSalesPricing/carSalesPricing').count()).toBe(0)
  await page.getByText('销售定价记录').tap()
  await page.locator('.pricing-card').first().getByText('审批中').waitFor()
})

test("a salesperson sets the price of a car, and the prices that are hidden from them don't change", async () => {
  const { page, screen, waitForResponses } = await openPhone(
    '/manageCar/carSalesPricing/carSalesPricing?id=4',
    { user: 'sales' },
  )
  const priceForm = screen('manageCar/carSalesPricing/carSalesPricing')
  await priceForm.getByLabel('零售价').fill('172000')
  await waitForResponses()
  for (const label of ['采购价', '经理限价', '顾问限价', '贷款特惠价']) {
    expect(await priceForm.getByText(label).count(), label).toBe(0)
  }
  await priceForm.getByText('批售').tap()
  const saveRequest = page.waitForRequest('**/salePricing/save')
  await priceForm.getByText('提交').tap()
  const wholesale = 1
  expect((await saveRequest).postDataJSON()).toMatchObject({
    suggestedSellingType: wholesale,
    suggestedSellingPrice: '172000',
    managerLimitPrice: 162000,
    consultantLimitPrice: 165000,
    specialLoanPrice: 167000,
  })
})

test('a user sets the first price of a car although there are no similar cars to compare it with', async () => {
  const { page, screen, postToStandIn, restart } = await openPhone('/pages/home/home')
  const data = { suggestedSellingType: '', sameCarStatInfo: null, perms: null }
  const pricingUrl = 'erp-manage-vehicle/salePricing/getSalePricing'
  await postToStandIn('standin/failures', { [pricingUrl]: { code: '00000', data } })
  await restart('manageCar/carSalesPricing/carSalesPricing?id=4')
  const priceForm = screen('manageCar/carSalesPricing/carSalesPricing')
  await priceForm.getByText('价格范围(-)').waitFor()
  await priceForm.getByText('价格查询').tap()
  await waitForToast(page, '车辆只有在确定了品牌车型后，才可查看指导价')
  for (const label of ['零售价', '起拍价', '保留价']) await priceForm.getByLabel(label).fill('100000')
  await priceForm.getByText('提交').tap()
  await waitForToast(page, '销售定价提交成功！')
})

test('a form shows the new price that another user has set, but not after the user has started to edit it', async () => {
  const { page, screen, postToStandIn, waitForResponses } = await openPhone(
    '/manageCar/carSalesPricing/carSalesPricing?id=4',
  )
  await page.clock.install()
  const priceForm = screen('manageCar/carSalesPricing/carSalesPricing')
  const priceField = priceForm.getByLabel('零售价')
  /** Another user sets this price. Eleven minutes later, the user of this phone returns to the app. */
  const returnAfterPriceChange = async (suggestedSellingPrice: number) => {
    const pricingUrl = 'erp-manage-vehicle/salePricing/getSalePricing'
    await postToStandIn('standin/failures', {
      [pricingUrl]: { code: '00000', data: { suggestedSellingPrice } },
    })
    await page.clock.fastForward('00:11:00')
    await page.evaluate(`hostEvent('app_hide'); hostEvent('app_show')`)
  }
  await priceField.waitFor()
  await returnAfterPriceChange(158000)
  await expect.poll(() => priceField.inputValue()).toBe('158000')

  await priceForm.getByLabel('备注').fill('含两年质保')
  await returnAfterPriceChange(149000)
  await waitForResponses()
  expect(await priceField.inputValue()).toBe('158000')
})
