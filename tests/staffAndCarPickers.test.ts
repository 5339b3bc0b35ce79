import { expect, test } from 'vitest'
import { expectAllToContain, openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user assigns a purchase lead to another staff member, and the detail shows the new follower', async () => {
  const { screen } = await openPhone('/manageClue/cluePurchaseDetail/cluePurchaseDetail?id=1')
  const lead = screen('manageClue/cluePurchaseDetail/cluePurchaseDetail')
  const staff = screen('manageCommon/commonDistribute/commonDistribute')

  await lead.getByRole('button', { name: '派发' }).last().tap()
  await staff.getByText('跟进中').first().waitFor()
  // This staff member has no permission to follow up purchase leads.
  expect(await staff.getByText('周婷').count()).toBe(0)
  await staff.getByRole('button', { name: '保存' }).tap()
  await waitForToast(staff.page(), '请选择派发人')

  await staff.getByText('方雨晴').tap()
  await staff.getByRole('button', { name: '保存' }).tap()
  await lead.getByText('当前归属人：方雨晴').waitFor()
})

test.each([
  ['manageClue/clueSaleDetail/clueSaleDetail', 'saleLeads'],
  ['manageWorkOrder/assessDetail/assessDetail', 'tickets'],
])(
  'a user assigns the record on %s to another staff member, and no other record with the same id',
  async (detailRoute, records) => {
    const { page, screen } = await openPhone(`/${detailRoute}?id=1`)
    await screen(detailRoute).getByText('派发').first().tap()
    const staff = screen('manageCommon/commonDistribute/commonDistribute')
    await staff.locator('[aria-pressed=false]').first().tap()
    const request = page.waitForRequest(`**/${records}/1/distribute`)
    await staff.getByRole('button', { name: '保存' }).tap()
    await request
  },
)

test('a user selects cars of interest, filters by brand, and keeps the cars that they had selected before', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageClue/clueSaleAdd/clueSaleAdd')
  const form = screen('manageClue/clueSaleAdd/clueSaleAdd')
  const carPicker = screen('manageCommon/commonIntendedModel/commonIntendedModel')
  const filter = screen('manageCommon/commonIntendedModel/commonScreen')
  const cars = carPicker.getByRole('checkbox')

  await form.getByRole('switch').last().tap()
  await form.getByText('选择关注车辆').tap()
  const firstName = await cars.nth(1).locator('h2').textContent()
  await cars.nth(1).tap()
  await cars.nth(2).tap()
  await cars.nth(2).tap()

  await carPicker.getByText('筛选').tap()
  await filter.getByText('选择品牌').tap()
  await screen('manageCommon/commonCarBrandSeries/commonCarBrand').getByText('大众').tap()
  await filter.getByText('大众').waitFor()
  await waitBetweenTaps()
  await filter.getByRole('button', { name: '确定' }).tap()
  await expectAllToContain(cars, '大众')
  const secondName = await cars.first().locator('h2').textContent()
  await cars.first().tap()
  await waitBetweenTaps()
  await carPicker.getByText('确定').tap()
  await expect.poll(() => form.locator('.record-card h2').allTextContents()).toEqual([firstName, secondName])
  expect(await page.locator('[data-route]:not([inert])').count()).toBe(1)
})

test('a user selects a store of another region than that of the app and finds its staff', async () => {
  const { screen, waitBetweenTaps } = await openPhone('/manageClue/clueManage/clueManage')
  const moduleHome = screen('manageClue/clueManage/clueManage')
  const stores = screen('manageCommon/commonChooseStore/commonChooseStore')
  const form = screen('manageClue/clueSaleAdd/clueSaleAdd')
  const choose = async (...names: string[]) => {
    for (const name of names) await stores.getByText(name).tap()
    await waitBetweenTaps()
    await stores.getByText('确定').tap()
  }
  await moduleHome.locator('.header-store').tap()
  await choose('华东大区')
  await moduleHome.getByLabel('新增').tap()
  await moduleHome.getByText('新增销售线索').tap()
  await form.getByText('大区门店').tap()
  await choose('华南大区', '广州番禺店')
  await form.getByText('线索跟进人').tap()
  const staff = screen('manageCommon/commonDistribute/commonDistribute')
  await expectAllToContain(staff.locator('.row-list li'), '广州番禺店')
})
