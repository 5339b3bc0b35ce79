import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { confirmExistingEntry } from './forms'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a car is priced after a word about the gap, a cost is booked once, and the car shows both', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageCar/carDetail/carDetail?id=4')
  const car = screen('manageCar/carDetail/carDetail')
  const saves: Record<string, unknown>[] = []
  page.on('request', request => {
    if (/salePricing\/save|saveCost$/.test(request.url())) saves.push(request.postDataJSON())
  })

  await car.getByText('去定价').tap()
  const pricing = screen('manageCar/carSalesPricing/carSalesPricing')
  const price = (label: string) => pricing.locator('.form-row', { hasText: label }).locator('input')
  await price('零售价').fill('172000')
  await price('起拍价').fill('90000')
  await pricing.getByText('提交').tap()
  await page.getByText('重新定价').tap()
  // The next attempt is a new question, which the user then answers.
  await pricing.getByText('提交').tap()
  await page.getByText('确认定价').tap()
  await pricing.waitFor({ state: 'detached' })
  expect(saves.map(it => it.isSurePricing)).toEqual([0, 0, 1])
  await car.getByText('17.2万').first().waitFor()

  await waitBetweenTaps()
  await car.getByRole('button', { name: '更多' }).tap()
  await page.getByText('费用申请', { exact: true }).tap()
  const cost = screen('manageCar/carCostApply/carCostApply')
  const item = screen('manageCar/carCostApply/carCostApplyAdd')
  const submitTwice = (form: typeof cost) =>
    form.getByText('提交').evaluate((button: HTMLElement) => [1, 2].forEach(() => button.click()))
  for (const amount of ['350', '1000']) {
    await waitBetweenTaps()
    await cost.getByText('添加费用项目').tap()
    await item.getByText('请选择').tap()
    await page.locator('.app-sheet').getByText('确定').tap()
    await item.locator('input').fill(amount)
    await submitTwice(item)
    await item.waitFor({ state: 'detached' })
  }
  await cost.getByText('1350元').waitFor()
  // The answer gets lost, and the user tries again.
  const lose = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await page.route('**/saveCost', lose, { times: 1 })
  await submitTwice(cost)
  await page.getByText('网络请求失败').waitFor()
  await submitTwice(cost)
  await confirmExistingEntry(page, /350元.*1000元|1000元.*350元/)
  await cost.waitFor({ state: 'detached' })
  expect(saves).toHaveLength(4)

  await car.getByText('内部价格').tap()
  // With the 660 that were spent before.
  await car.getByText('0.201万').waitFor()
  // A removed cost leaves the total too.
  await car.getByText('费用申请记录').tap()
  await car.getByText('删除', { exact: true }).first().tap()
  await page.getByText('确定', { exact: true }).tap()
  await car.getByText('0.066万').waitFor()
})

test('a car that was never priced and has none to compare with is priced all the same', async () => {
  const { page, screen, postToStandIn, restart } = await openPhone('/pages/home/home')
  const data = { suggestedSellingType: '', sameCarStatInfo: null, perms: null }
  const path = 'erp-manage-vehicle/salePricing/getSalePricing'
  await postToStandIn('standin/failures', { [path]: { code: '00000', data } })
  await restart('manageCar/carSalesPricing/carSalesPricing?id=4')
  const pricing = screen('manageCar/carSalesPricing/carSalesPricing')
  await pricing.getByText('价格范围(-)').waitFor()
  await pricing.getByText('价格查询').tap()
  await page.getByText('车辆只有在确定了品牌车型后，才可查看指导价').waitFor()
  for (const label of ['零售价', '起拍价', '保留价']) await pricing.getByLabel(label).fill('100000')
  await pricing.getByText('提交').tap()
  await page.getByText('销售定价提交成功！').waitFor()
})

test('a price that lay open untouched is the one that a colleague has set since; what was entered stays', async () => {
  const { page, screen, postToStandIn, waitForResponses } = await openPhone(
    '/manageCar/carSalesPricing/carSalesPricing?id=4',
  )
  await page.clock.install()
  const pricing = screen('manageCar/carSalesPricing/carSalesPricing')
  const price = pricing.getByLabel('零售价')
  /** The user looks again after a while, in which a colleague has set another price. */
  const lookAgain = async (suggestedSellingPrice: number) => {
    const path = 'erp-manage-vehicle/salePricing/getSalePricing'
    await postToStandIn('standin/failures', { [path]: { code: '00000', data: { suggestedSellingPrice } } })
    await page.clock.fastForward('00:11:00')
    await page.evaluate(`hostEvent('app_hide'); hostEvent('app_show')`)
  }
  await price.waitFor()
  await lookAgain(158000)
  await expect.poll(() => price.inputValue()).toBe('158000')

  await pricing.getByLabel('备注').fill('含两年质保')
  await lookAgain(149000)
  await waitForResponses()
  expect(await price.inputValue()).toBe('158000')
})
