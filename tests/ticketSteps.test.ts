import { expect, test } from 'vitest'
import { confirmExistingEntry } from './forms'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a car is priced on request, quoted to its owner and bought: the work order ends in a purchase order', async () => {
  const phone = await openPhone('/manageWorkOrder/assessDetail/assessDetail?id=2')
  const { page, screen, waitBetweenTaps } = phone
  const hub = screen('manageWorkOrder/assessDetail/assessDetail')
  const more = async (action: string) => {
    await waitBetweenTaps()
    await hub.getByText('更多', { exact: true }).last().tap()
    await hub.locator('.app-sheet').getByText(action, { exact: true }).tap()
  }

  // What colleagues type comes back as markup: its letters are drawn, nothing in it runs.
  await hub.locator('.ticket-prices').getByText('通知估价').tap()
  const request = screen('manageWorkOrder/assessNoticeValuation/assessNoticeValuation')
  await request.getByLabel('建议评估价').fill('105000')
  await request
    .getByLabel('估价备注')
    .fill('<i>车主急售</i><img src="x" onerror="document.title = \'taken\'">')
  await request.getByText('提交').tap()
  await request.waitFor({ state: 'detached' })

  await waitBetweenTaps()
  await hub.locator('.ticket-prices').getByText('估价', { exact: true }).tap()
  const requests = screen('manageWorkOrder/assessPurchasePricingDetail/assessPurchasePricingList')
  await requests.getByText('已有1条通知估价信息').waitFor()
  await requests.locator('i', { hasText: '车主急售' }).waitFor()
  expect(await requests.locator('.rich-text img').count()).toBe(0)
  await waitBetweenTaps()
  await requests.getByText('去估价').tap()
  const pricing = screen('manageWorkOrder/assessPurchasePricingDetail/assessPurchasePricingDetail')
  await pricing.getByLabel('评估价格').fill('100000')
  await pricing.getByLabel('估价备注').fill('同意')
  await pricing.getByText('提交').tap()
  await hub.getByText('已估价：100000元').waitFor()
  await requests.waitFor({ state: 'detached' })

  // An offer does not lose its equipment to a bad connection.
  const highlights = 'erp-manage-basic/basicModelConfig/getHighLightConfigList'
  await phone.postToStandIn('standin/failures', { [highlights]: { code: 'A0500', times: 1 } })
  await more('报价')
  const quotation = screen('manageWorkOrder/assessQuotation/assessQuotation')
  await quotation.getByText('点击重试').tap()
  const sent = page.waitForRequest(/quotationRecords\/save/)
  await quotation.getByLabel('车辆报价').fill('102000')
  await quotation.locator('.form-row', { hasText: '报价有效期' }).getByText('请选择').tap()
  await quotation.locator('.app-sheet').getByText('确定').tap()
  const chosen = quotation.locator('.choice-grid [aria-pressed=true]')
  await chosen.first().waitFor()
  while (await chosen.count()) await chosen.first().tap()
  await quotation.locator('.title-bar').getByText('保存').tap()
  expect((await sent).postDataJSON()).toMatchObject({ quotationPrice: '102000', highlightConfigs: [] })
  await hub.getByText('报价 10.2万').waitFor()

  await waitBetweenTaps()
  await hub.locator('.action-bar').getByText('跟进').tap()
  const followUp = screen('manageWorkOrder/assessFollowUp/assessFollowUp')
  await followUp.getByText('成交').tap()
  await followUp.getByLabel('采购价格').fill('99999')
  await followUp.locator('.form-row', { hasText: '收购类型' }).getByText('请选择').tap()
  await followUp.locator('.app-sheet').getByText('确定').tap()
  await followUp.getByText('是否抵充车款').waitFor()
  await followUp.locator('.form-row', { hasText: '收购类型' }).locator('button').tap()
  await followUp.locator('.app-sheet').getByRole('button', { name: '收购' }).tap()
  await followUp.locator('.app-sheet').getByText('确定').tap()
  await followUp.getByText('提交').tap()
  await followUp.locator('.form-failure').getByText('采购价格不得低于采购估价').waitFor()
  await followUp.getByLabel('采购价格').fill('101000')
  await followUp.getByText('提交').tap()
  await followUp.locator('.app-sheet').getByText('确定').tap()

  const order = screen('manageOrder/orderPurchaseDetail/orderPurchaseDetail')
  await order.getByText('101000').first().waitFor()
  await expect.poll(() => hub.locator('.action-bar').count()).toBe(0)
  expect(await page.title()).not.toBe('taken')
})

test('a deal whose answer gets lost makes one purchase order', async () => {
  const { page, screen } = await openPhone('/manageWorkOrder/assessDetail/assessDetail?id=3')
  const hub = screen('manageWorkOrder/assessDetail/assessDetail')
  await hub.locator('.action-bar').getByText('跟进').tap()
  const followUp = screen('manageWorkOrder/assessFollowUp/assessFollowUp')
  await followUp.getByText('成交').tap()
  await followUp.getByLabel('采购价格').fill('101000')
  await followUp.locator('.form-row', { hasText: '收购类型' }).getByText('请选择').tap()
  await followUp.locator('.app-sheet').getByRole('button', { name: '收购' }).tap()
  await followUp.locator('.app-sheet').getByText('确定').tap()

  let deals = 0
  await page.route('**/followupRecords/save', async route => {
    deals++
    await route.fetch()
    await route.abort()
  })
  await followUp.getByText('提交').tap()
  await followUp.locator('.app-sheet').getByText('确定').tap()
  await page.getByText('网络请求失败！').waitFor()
  await followUp.getByText('提交').tap()
  await confirmExistingEntry(page, '已提交“')
  await followUp.waitFor({ state: 'detached' })
  await expect.poll(() => hub.locator('.action-bar').count()).toBe(0)
  expect(deals).toBe(1)
})
