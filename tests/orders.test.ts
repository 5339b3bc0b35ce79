import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test.each([
  ['admin', '退车成功！', '已退车'],
  ['xuwenbo', '退车申请成功，请等待审批', '退车审批中'],
])('%s applies for the return of a sold car and reads "%s"', async (user, toast, status) => {
  const folder = 'manageOrder/orderSaleApplyReturn'
  const route = `/${folder}/orderSaleApplyReturn?id=3&carid=8`
  const { page, screen, restart } = await openPhone(route, { user, startsAtHome: true })
  const form = screen(`${folder}/orderSaleApplyReturn`)
  const row = (label: string) => form.locator('.form-row', { hasText: label })
  await row('申请人').waitFor()
  await form.getByText('提交').tap()
  await expect
    .poll(() => form.locator('.form-failure').allTextContents())
    .toEqual(['请选择车辆问题', '请填写退车原因', '请填写付款金额'])

  await row('车辆问题').getByText('请选择').tap()
  await page.getByText('里程不符').tap()
  await row('退车原因').locator('textarea').fill('里程与登记不符')
  await row('付款金额').locator('input').fill('80000')
  // A request that hasn't reached the server is sent again without a dialog.
  await page.route('**/saleReturn/save', route => route.abort(), { times: 1 })
  await form.getByText('提交').tap()
  await page.getByText('网络请求失败！').waitFor()
  await form.getByText('提交').tap()
  await page.getByText(toast).waitFor()

  await restart(`${folder}/orderSaleApplyReturnDetail?id=3`)
  const detail = screen(`${folder}/orderSaleApplyReturnDetail`)
  await detail.getByText(status).waitFor()
  await detail.getByText('80000元').waitFor()
  await detail.locator('.fact-row', { hasText: '车辆问题' }).getByText('里程不符').waitFor()
  await detail.locator('.fact-row', { hasText: '违约方' }).getByText('买方').waitFor()

  await restart(`${folder}/orderSaleApplyReturnRecord?saleOrderId=3`)
  const records = screen(`${folder}/orderSaleApplyReturnRecord`)
  await records.getByText('没有更多了').waitFor()
  expect(await records.locator('.record-card').count()).toBe(1)
})

test('a user enters the phone number of a customer who signs a contract, and it is saved as their account', async () => {
  const route = 'manageOther/manageContractAccountConfirm/manageContractAccountConfirm'
  const { page, screen } = await openPhone(
    `/${route}?type=3&businessId=3&name=${encodeURIComponent('何雪%')}`,
  )
  const form = screen(route)
  const nextButton = form.getByText('下一步')
  await form.getByText('何雪%').waitFor()
  await nextButton.tap()
  await form.locator('.form-failure', { hasText: '请输入用户手机号' }).waitFor()

  await form.locator('.form-row', { hasText: '用户手机号' }).locator('input').fill('13912345678')
  const saveRequest = page.waitForRequest(/saveUserAccount/)
  await nextButton.tap()
  expect((await saveRequest).postDataJSON()).toMatchObject({ name: '何雪%', account: '13912345678' })
  await screen('pages/webview/webviewContract1').waitFor()
  await form.waitFor({ state: 'detached' })
})

test.each([
  ['sales', '付款处理', 'Purchase'],
  ['caoxuemei', '申请付款', 'Purchase'],
  ['sales', '收款处理', 'Sales'],
  ['caoxuemei', '收款申请', 'Sales'],
] as const)('%s has only the button "%s" for an unpaid order (%s)', async (user, button, kind) => {
  const route = `manageOrder/order${kind}Detail/order${kind}Detail`
  const unpaidOrderIds = { Purchase: 2, Sales: 1 }
  const { screen } = await openPhone(`/${route}?id=${unpaidOrderIds[kind]}`, { user })
  await expect.poll(() => screen(route).locator('.action-bar button').allTextContents()).toEqual([button])
  // Only staff who may see purchase prices see the gross profit.
  expect(await screen(route).getByText('毛利预估').count()).toBe(0)
})
