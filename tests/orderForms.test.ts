import type { Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { confirmExistingEntry } from './forms'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a car is bought by its VIN and another sold to a known buyer, and nobody gets the order of another', async () => {
  const phone = await openPhone('/manageOrder/orderPurchaseList/orderPurchaseList?listId=300')
  const { page, screen, waitBetweenTaps, restart } = phone
  const sheet = page.locator('.app-sheet')
  /** Opens the form of a new order from its list; `row` finds a row of it. */
  const openForm = async (list: string, entry: string, route: string) => {
    await screen(list).getByLabel('新增').tap()
    await page.getByText(entry).tap()
    const form = screen(route)
    return { form, row: (label: string) => form.locator('.form-row', { hasText: label }) }
  }

  const purchases = 'manageOrder/orderPurchaseList/orderPurchaseList'
  const bought = await openForm(purchases, '新增采购订单', 'manageOrder/orderPurchaseAdd/orderPurchaseAdd')
  await waitBetweenTaps()
  await bought.row('录入车辆信息').getByRole('button').tap()
  const car = screen('manageOrder/orderAddCar/orderAddCar')
  const carRow = (label: string) => car.locator('.form-row', { hasText: label })
  await carRow('VIN码').getByText('请输入').tap()
  for (const key of 'LFV3A24K8P3000001') await sheet.getByRole('button', { name: key, exact: true }).tap()
  await sheet.getByText('完成').tap()
  await carRow('品牌车型').getByText('奥迪').waitFor()
  await car.getByText('未上牌', { exact: true }).tap()
  await car.getByLabel('表显里程').fill('120')
  await car.getByText('保存').tap()

  await bought.row('录入车辆信息').getByText('LFV3A24K8P3000001').waitFor()
  await bought.row('大区门店').getByText('请选择').tap()
  await sheet.getByText('确定').tap()
  await bought.form.getByLabel('采购价格').fill('168000.50')
  await bought.row('收购类型').getByText('请选择').tap()
  await sheet.getByText('寄售', { exact: true }).tap()
  await sheet.getByText('确定').tap()
  await bought.form.getByLabel('手机号码').fill('13905712548')
  await expect.poll(() => bought.form.getByLabel('客户姓名').inputValue()).toBe('陈静')
  await bought.form.getByText('提交').tap()
  await page.getByText('请上传身份证正面！').first().waitFor()
  await phone.setPickedPhotos('front')
  await bought.form.getByLabel('拍摄身份证正面').tap()
  await page.getByText('从相册选择').tap()
  await bought.form.getByLabel('删除照片').waitFor()
  await bought.form.getByText('提交').tap()
  await bought.form.waitFor({ state: 'detached' })
  const firstPurchase = screen(purchases).locator('.record-card').first()
  await firstPurchase.getByText('LFV3A24K8P3000001').waitFor()
  await firstPurchase.getByText('16.8万元').waitFor()

  const sales = 'manageOrder/orderSalesList/orderSalesList'
  await restart(`${sales}?listId=320`)
  const sold = await openForm(sales, '新增销售订单', 'manageOrder/orderSalesAdd/orderSalesAdd')
  await waitBetweenTaps()
  await sold.row('选择车辆').getByRole('button').tap()
  const stock = screen('manageOrder/orderSelectCar/orderSelectCar')
  await stock.locator('h2').nth(1).waitFor()
  const name = (await stock.locator('h2').nth(1).textContent())!.replace(/^.售\s*/, '')
  await stock.locator('h2').nth(1).tap()
  await sold.row('选择车辆').getByText(name).waitFor()
  // Another car may come from any store, as the first one did.
  await waitBetweenTaps()
  const cars = page.waitForRequest(/getSelectPage/)
  await sold.row('选择车辆').getByText('更换车辆').tap()
  expect((await cars).postDataJSON()).not.toHaveProperty('storeId')
  await stock.locator('h2').first().waitFor()
  await page.goBack()
  await stock.waitFor({ state: 'detached' })
  await sold.row('销售方式').getByText('请选择').tap()
  await sheet.getByText('确定').tap()
  await sold.form.getByLabel('成交金额').fill('150000')

  const buyerPhone = sold.form.getByLabel('手机号码')
  const buyerName = sold.form.getByLabel('客户姓名')
  await buyerPhone.fill('13905712548')
  await expect.poll(() => buyerName.inputValue()).toBe('陈静')
  // What is typed beside one buyer goes when another one takes his place, and returns with his number.
  const idNumber = sold.form.getByLabel('身份证号')
  await idNumber.fill('330106198805203428')
  await buyerPhone.fill('13905712137')
  await expect.poll(() => buyerName.inputValue()).toBe('李秀英')
  expect(await idNumber.inputValue()).not.toBe('330106198805203428')
  await buyerPhone.fill('13905712548')
  await expect.poll(() => idNumber.inputValue()).toBe('330106198805203428')
  await buyerPhone.fill('13900000000')
  expect(await buyerName.inputValue()).toBe('')
  expect(await idNumber.inputValue()).toBe('')
  await buyerName.fill('新客户')
  // The answer gets lost, and the user tries again.
  const saves: Request[] = []
  await page.route('**/saleOrders/save', async route => {
    saves.push(route.request())
    await route.fetch()
    await route.abort()
  })
  await sold.form.getByText('提交').tap()
  await page.getByText('网络请求失败！').waitFor()
  await sold.form.getByText('提交').tap()
  await confirmExistingEntry(page, name)
  await sold.form.waitFor({ state: 'detached' })
  expect(saves).toHaveLength(1)
  const { customerInfo } = saves[0]!.postDataJSON()
  expect(customerInfo).toMatchObject({ phone: '13900000000', name: '新客户', customerId: '' })
  expect(customerInfo.receiverAccounts ?? '').toBe('')
  const firstSale = screen(sales).locator('.record-card').first()
  await firstSale.getByText(name).waitFor()
  await firstSale.getByText('15万元').waitFor()
})
