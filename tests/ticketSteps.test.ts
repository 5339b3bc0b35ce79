import { expect, test } from 'vitest'
import { confirmExistingEntry, createFormFiller } from './forms'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user requests a valuation for a ticket, quotes a price and makes a deal, and the ticket becomes a purchase order', async () => {
  const phone = await openPhone('/manageWorkOrder/assessDetail/assessDetail?id=2')
  const { page, screen, waitBetweenTaps } = phone
  const ticket = screen('manageWorkOrder/assessDetail/assessDetail')
  const tapMore = async (action: string) => {
    await waitBetweenTaps()
    await ticket.getByText('更多', { exact: true }).last().tap()
    await ticket.locator('.app-sheet').getByText(action, { exact: true }).tap()
  }

  /** The remark contains HTML code. Later checks make sure that no script in it runs. */
  async function requestValuation() {
    await ticket.locator('.ticket-prices').getByText('通知估价').tap()
    const requestForm = screen('manageWorkOrder/assessNoticeValuation/assessNoticeValuation')
    await requestForm.getByLabel('建议评估价').fill('105000')
    await requestForm
      .getByLabel('估价备注')
      .fill('<i>车主急售</i><img src="x" onerror="document.title = \'taken\'">')
    await requestForm.getByText('提交').tap()
    await requestForm.waitFor({ state: 'detached' })
  }

  async function valueCar() {
    await waitBetweenTaps()
    await ticket.locator('.ticket-prices').getByText('估价', { exact: true }).tap()
    const requestList = screen('manageWorkOrder/assessPurchasePricingDetail/assessPurchasePricingList')
    await requestList.getByText('已有1条通知估价信息').waitFor()
    await requestList.locator('i', { hasText: '车主急售' }).waitFor()
    expect(await requestList.locator('.rich-text img').count()).toBe(0)
    await waitBetweenTaps()
    await requestList.getByText('去估价').tap()
    const valuationForm = screen('manageWorkOrder/assessPurchasePricingDetail/assessPurchasePricingDetail')
    await valuationForm.getByLabel('评估价格').fill('100000')
    await valuationForm.getByLabel('估价备注').fill('同意')
    await valuationForm.getByText('提交').tap()
    await ticket.getByText('已估价：100000元').waitFor()
    await requestList.waitFor({ state: 'detached' })
  }

  /** The list of equipment fails to load at first. The user loads it again and removes all equipment. */
  async function createQuotation() {
    const highlights = 'erp-manage-basic/basicModelConfig/getHighLightConfigList'
    await phone.postToStandIn('standin/failures', { [highlights]: { code: 'A0500', times: 1 } })
    await tapMore('报价')
    const quotationForm = screen('manageWorkOrder/assessQuotation/assessQuotation')
    await quotationForm.getByText('点击重试').tap()
    const quotationRequest = page.waitForRequest(/quotationRecords\/save/)
    await quotationForm.getByLabel('车辆报价').fill('102000')
    await quotationForm.locator('.form-row', { hasText: '报价有效期' }).getByText('请选择').tap()
    await quotationForm.locator('.app-sheet').getByText('确定').tap()
    const selectedEquipment = quotationForm.locator('.choice-grid [aria-pressed=true]')
    await selectedEquipment.first().waitFor()
    for (let count = await selectedEquipment.count(); count > 0; count--) {
      await selectedEquipment.first().tap()
      await expect.poll(() => selectedEquipment.count()).toBe(count - 1)
    }
    await quotationForm.locator('.title-bar').getByText('保存').tap()
    expect((await quotationRequest).postDataJSON()).toMatchObject({
      quotationPrice: '102000',
      highlightConfigs: [],
    })
    await ticket.getByText('报价 10.2万').waitFor()
  }

  /** A deal needs a purchase price that isn't lower than the valuation. */
  async function makeDeal() {
    await waitBetweenTaps()
    await ticket.locator('.action-bar').getByText('跟进').tap()
    const followUpForm = screen('manageWorkOrder/assessFollowUp/assessFollowUp')
    await followUpForm.getByText('成交').tap()
    await followUpForm.getByLabel('采购价格').fill('99999')
    await followUpForm.locator('.form-row', { hasText: '收购类型' }).getByText('请选择').tap()
    await followUpForm.locator('.app-sheet').getByText('确定').tap()
    await followUpForm.getByText('是否抵充车款').waitFor()
    await followUpForm.locator('.form-row', { hasText: '收购类型' }).locator('button').tap()
    await followUpForm.locator('.app-sheet').getByRole('button', { name: '收购' }).tap()
    await followUpForm.locator('.app-sheet').getByText('确定').tap()
    await followUpForm.getByText('提交').tap()
    await followUpForm.locator('.form-failure').getByText('采购价格不得低于采购估价').waitFor()
    await followUpForm.getByLabel('采购价格').fill('101000')
    const dealRequest = page.waitForRequest(/followupRecords\/save/)
    await followUpForm.getByText('提交').tap()
    await followUpForm.locator('.app-sheet').getByText('确定').tap()
    // The group 收购 ("02") means that the dealer buys the car. The user has chosen 个人收购 ("0201") in this group.
    expect((await dealRequest).postDataJSON()).toMatchObject({
      purchaseType: '02',
      purchaseTypeSecond: '0201',
    })
  }

  await requestValuation()
  await valueCar()
  await createQuotation()
  await makeDeal()

  const order = screen('manageOrder/orderPurchaseDetail/orderPurchaseDetail')
  await order.getByText('101000').first().waitFor()
  await expect.poll(() => ticket.locator('.action-bar').count()).toBe(0)
  expect(await page.title()).not.toBe('taken')
})

test('a user saves a deal again after a lost response, and only one purchase order is created', async () => {
  const { page, screen } = await openPhone('/manageWorkOrder/assessDetail/assessDetail?id=3')
  const ticket = screen('manageWorkOrder/assessDetail/assessDetail')
  await ticket.locator('.action-bar').getByText('跟进').tap()
  const followUpForm = screen('manageWorkOrder/assessFollowUp/assessFollowUp')
  await followUpForm.getByText('成交').tap()
  await followUpForm.getByLabel('采购价格').fill('101000')
  await followUpForm.locator('.form-row', { hasText: '收购类型' }).getByText('请选择').tap()
  await followUpForm.locator('.app-sheet').getByRole('button', { name: '收购' }).tap()
  await followUpForm.locator('.app-sheet').getByText('确定').tap()

  let requestCount = 0
  await page.route('**/followupRecords/save', async route => {
    requestCount++
    await route.fetch()
    await route.abort()
  })
  await followUpForm.getByText('提交').tap()
  await followUpForm.locator('.app-sheet').getByText('确定').tap()
  await waitForToast(page, '网络请求失败！')
  await followUpForm.getByText('提交').tap()
  await confirmExistingEntry(page, '已提交“')
  await followUpForm.waitFor({ state: 'detached' })
  await expect.poll(() => ticket.locator('.action-bar').count()).toBe(0)
  expect(requestCount).toBe(1)
})

test('a user rejects a valuation request and turns the ticket into a consignment, and its log shows both', async () => {
  const { screen, waitBetweenTaps } = await openPhone('/manageWorkOrder/assessDetail/assessDetail?id=3')
  const ticket = screen('manageWorkOrder/assessDetail/assessDetail')
  await ticket.locator('.ticket-prices').getByText('通知估价').tap()
  const requestForm = screen('manageWorkOrder/assessNoticeValuation/assessNoticeValuation')
  await requestForm.getByLabel('建议评估价').fill('105000')
  await requestForm.getByLabel('估价备注').fill('车主急售')
  await requestForm.getByText('提交').tap()
  await requestForm.waitFor({ state: 'detached' })
  await waitBetweenTaps()
  await ticket.locator('.ticket-prices').getByText('估价', { exact: true }).tap()
  await waitBetweenTaps()
  await screen('manageWorkOrder/assessPurchasePricingDetail/assessPurchasePricingList')
    .getByText('驳回')
    .tap()
  const rejection = screen('manageWorkOrder/assessPurchasePricingDetail/assessPurchasePricingReject')
  await rejection.locator('textarea').fill('里程不明')
  await rejection.getByText('确定').tap()
  await rejection.waitFor({ state: 'detached' })

  await waitBetweenTaps()
  await ticket.locator('.ticket-prices').getByText('转为寄售').tap()
  const consignmentForm = screen('manageWorkOrder/assessDetail/assessConsignmentPurchase')
  const { fill, choose } = createFormFiller(consignmentForm)
  await fill('寄售价格', 95000)
  await choose('寄售开始时间', '确定')
  await fill('备注', '车主急售')
  await consignmentForm.getByText('保存').tap()
  await consignmentForm.locator('.app-sheet').getByText('确定').tap()
  await ticket.locator('.ticket-prices').getByText('转为寄售').waitFor({ state: 'detached' })
  await ticket.locator('.tab-strip').getByText('操作日志').tap()
  await ticket.getByText('驳回估价申请：里程不明').waitFor()
  await ticket.getByText('转为寄售：95000元').waitFor()
})
