import type { Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { confirmExistingEntry, createFormFiller } from './forms'
import { expectAllToContain, openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user creates a purchase order by VIN and a sales order, and each contains only the details of its own customer', async () => {
  const phone = await openPhone('/manageOrder/orderPurchaseList/orderPurchaseList?listId=300')
  const { page, screen, waitBetweenTaps, restart } = phone
  const sheet = page.locator('.app-sheet')
  /** Opens the form of a new order from a list of orders. Returns the form and a function that finds its rows. */
  const openForm = async (list: string, menuItem: string, route: string) => {
    await screen(list).getByLabel('新增').tap()
    await page.getByText(menuItem).tap()
    const form = screen(route)
    return { form, row: (label: string) => form.locator('.form-row', { hasText: label }) }
  }

  const purchaseListRoute = 'manageOrder/orderPurchaseList/orderPurchaseList'
  const purchase = await openForm(
    purchaseListRoute,
    '新增采购订单',
    'manageOrder/orderPurchaseAdd/orderPurchaseAdd',
  )
  async function enterCar() {
    await waitBetweenTaps()
    await purchase.row('录入车辆信息').getByRole('button').tap()
    const carForm = screen('manageOrder/orderAddCar/orderAddCar')
    const carRow = (label: string) => carForm.locator('.form-row', { hasText: label })
    await carRow('VIN码').getByText('请输入').tap()
    for (const key of 'LFV3A24K8P3000001') await sheet.getByRole('button', { name: key, exact: true }).tap()
    await sheet.getByText('完成').tap()
    await carRow('品牌车型').getByText('奥迪').waitFor()
    await carForm.getByText('未上牌', { exact: true }).tap()
    await carForm.getByLabel('表显里程').fill('120')
    await carForm.getByText('保存').tap()
  }

  async function fillInPurchase() {
    await purchase.row('录入车辆信息').getByText('LFV3A24K8P3000001').waitFor()
    await purchase.row('大区门店').getByText('请选择').tap()
    await sheet.getByText('确定').tap()
    await purchase.form.getByLabel('采购价格').fill('168000.50')
    await purchase.row('收购类型').getByText('请选择').tap()
    await sheet.getByText('寄售', { exact: true }).tap()
    await sheet.getByText('确定').tap()
    await purchase.form.getByLabel('手机号码').fill('13905712548')
    await expect.poll(() => purchase.form.getByLabel('客户姓名').inputValue()).toBe('陈静')
  }

  /** The form requires a photo of the seller's identity card. The user adds it and submits the form again. */
  async function submitWithMissingPhoto() {
    await purchase.form.getByText('提交').tap()
    await page.getByText('请上传身份证正面！').first().waitFor()
    await phone.setPickedPhotos('front')
    await purchase.form.getByLabel('拍摄身份证正面').tap()
    await page.getByText('从相册选择').tap()
    await purchase.form.getByLabel('删除照片').waitFor()
    const saveRequest = page.waitForRequest('**/purchaseOrder/add')
    await purchase.form.getByText('提交').tap()
    expect((await saveRequest).postDataJSON()).toMatchObject({
      vin: 'LFV3A24K8P3000001',
      drivenDistance: '120',
      customerInfo: { id: 5, phone: '13905712548' },
      materialImgList: [{ code: 'id_card_front' }],
    })
    await purchase.form.waitFor({ state: 'detached' })
  }

  await enterCar()
  await fillInPurchase()
  await submitWithMissingPhoto()

  const firstPurchase = screen(purchaseListRoute).locator('.record-card').first()
  await firstPurchase.getByText('LFV3A24K8P3000001').waitFor()
  await firstPurchase.getByText('16.8万元').waitFor()
  await firstPurchase.getByText('寄售').waitFor()

  const salesListRoute = 'manageOrder/orderSalesList/orderSalesList'
  await restart(`${salesListRoute}?listId=320`)
  const sale = await openForm(salesListRoute, '新增销售订单', 'manageOrder/orderSalesAdd/orderSalesAdd')
  await waitBetweenTaps()
  await sale.row('选择车辆').getByRole('button').tap()
  const carPicker = screen('manageOrder/orderSelectCar/orderSelectCar')
  await carPicker.locator('h2').nth(1).waitFor()
  const carName = (await carPicker.locator('h2').nth(1).textContent())!.replace(/^.售\s*/, '')
  await carPicker.locator('h2').nth(1).tap()
  await sale.row('选择车辆').getByText(carName).waitFor()
  // When the user replaces the car, they can again select one of any store.
  await waitBetweenTaps()
  const carRequest = page.waitForRequest(/getSelectPage/)
  await sale.row('选择车辆').getByText('更换车辆').tap()
  expect((await carRequest).postDataJSON()).not.toHaveProperty('storeId')
  await carPicker.locator('h2').first().waitFor()
  await page.goBack()
  await carPicker.waitFor({ state: 'detached' })
  await sale.row('销售方式').getByText('请选择').tap()
  await sheet.getByText('确定').tap()
  await sale.form.getByLabel('成交金额').fill('150000')

  const buyerPhone = sale.form.getByLabel('手机号码')
  const buyerName = sale.form.getByLabel('客户姓名')
  await buyerPhone.fill('13905712548')
  await expect.poll(() => buyerName.inputValue()).toBe('陈静')
  // Details that the user adds to a known buyer disappear with another phone number, and return with that of the buyer.
  const idNumber = sale.form.getByLabel('身份证号')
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
  // The response is lost, and the user submits the order again.
  const saveRequests: Request[] = []
  await page.route('**/saleOrders/save', async route => {
    saveRequests.push(route.request())
    await route.fetch()
    await route.abort()
  })
  await sale.form.getByText('提交').tap()
  await waitForToast(page, '网络请求失败！')
  await sale.form.getByText('提交').tap()
  await confirmExistingEntry(page, carName)
  await sale.form.waitFor({ state: 'detached' })
  expect(saveRequests).toHaveLength(1)
  const { customerInfo } = saveRequests[0]!.postDataJSON()
  expect(customerInfo).toMatchObject({ phone: '13900000000', name: '新客户', customerId: '' })
  expect(customerInfo.receiverAccounts ?? '').toBe('')
  const firstSale = screen(salesListRoute).locator('.record-card').first()
  await firstSale.getByText(carName).waitFor()
  await firstSale.getByText('15万元').waitFor()
})

test('a user sells a car of the selected store to a known customer and later changes the price, and the rest is kept', async () => {
  const { page, screen, restart, waitBetweenTaps } = await openPhone('/manageOrder/orderManage/orderManage')
  const moduleHome = screen('manageOrder/orderManage/orderManage')
  await moduleHome.locator('.header-store').tap()
  const stores = screen('manageCommon/commonChooseStore/commonChooseStore')
  for (const text of ['华东大区', '杭州西湖店', '确定']) await stores.getByText(text).tap()
  await moduleHome.getByText('杭州西湖店').waitFor()
  await moduleHome.getByLabel('新增').tap()
  await page.getByText('新增销售订单').tap()

  const form = screen('manageOrder/orderSalesAdd/orderSalesAdd')
  const { row, fill, choose } = createFormFiller(form)
  await waitBetweenTaps()
  await row('选择车辆').getByRole('button').tap()
  const carPicker = screen('manageOrder/orderSelectCar/orderSelectCar')
  await expectAllToContain(carPicker.locator('.record-card'), '杭州西湖店')
  await carPicker.locator('h2').first().tap()
  await carPicker.waitFor({ state: 'detached' })
  await choose('销售方式', '网拍', '确定')
  await fill('网拍佣金', 500)
  await form.getByText('我方办理').tap()
  await fill('成交金额', 150000)
  await fill('手机号码', '13905712548')
  await expect.poll(() => form.getByLabel('客户姓名').inputValue()).toBe('陈静')

  await form.getByText('添加', { exact: true }).tap()
  const incomeForm = screen('manageOrder/orderSalesAdd/orderDerivativeIncome')
  await createFormFiller(incomeForm).choose('衍生项目名称', '保险返点')
  await createFormFiller(incomeForm).fill('收款金额', 2000)
  await incomeForm.getByText('保存').tap()
  await incomeForm.waitFor({ state: 'detached' })
  const saveRequest = page.waitForRequest('**/saleOrders/save')
  await form.getByText('提交').tap()
  const request = await saveRequest
  expect(request.postDataJSON().customerInfo).toMatchObject({ customerId: 5, phone: '13905712548' })

  const { data: id } = await (await request.response())!.json()
  await restart(`manageOrder/orderSalesDetail/orderSalesDetail?id=${id}`)
  const order = screen('manageOrder/orderSalesDetail/orderSalesDetail')
  const total = order.locator('.fact-row', { hasText: '订单总金额' })
  await total.getByText('152500元').waitFor()
  await order.locator('.fact-row', { hasText: '过户类型' }).getByText('我方办理').waitFor()
  await order.getByText('编辑').tap()
  await expect.poll(() => form.getByLabel('成交金额').inputValue()).toBe('150000')
  await fill('成交金额', 160000)
  // A sale to a customer of the showroom has no commission.
  await row('销售方式').getByText('平台竞拍').tap()
  for (const text of ['零售', '确定']) await page.locator('.app-sheet').getByText(text, { exact: true }).tap()
  await form.getByText('提交').tap()
  await form.waitFor({ state: 'detached' })
  await total.getByText('162000元').waitFor()
  await order.locator('.fact-row', { hasText: '保险返点' }).getByText('2000元').waitFor()
  await order.getByText('陈静').waitFor()
})
