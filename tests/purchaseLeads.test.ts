import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a user adds a purchase lead of a known customer, assigns it, follows it up twice, and it becomes a ticket', async () => {
  const phone = await openPhone('/manageClue/clueManage/clueManage')
  const { page, screen, waitBetweenTaps } = phone
  const moduleHome = screen('manageClue/clueManage/clueManage')
  const openLeads = moduleHome.locator('.hub-card').first().locator('button', { hasText: '跟进中' })
  const getOpenLeadCount = async () => parseInt((await openLeads.locator('b').textContent())!)
  const countBefore = await getOpenLeadCount()
  await moduleHome.getByLabel('新增').tap()
  await moduleHome.getByText('新增采购线索').tap()

  const form = screen('manageClue/cluePurchaseAdd/cluePurchaseAdd')
  const row = (label: string) => form.locator('.form-row', { hasText: label })
  const staff = screen('manageCommon/commonDistribute/commonDistribute')
  await row('线索来源').getByText('请选择').tap()
  await form.locator('.app-sheet').getByText('电话咨询').tap()
  await row('大区门店').getByText('请选择').tap()
  await form.locator('.app-sheet').getByText('确定').tap()
  await form.getByLabel('手机号').fill('13905712548')
  await expect.poll(() => form.getByLabel('客户姓名').inputValue()).toBe('陈静')
  await row('意向等级').getByText('A级').tap()
  await row('线索跟进人').getByRole('button').tap()
  await staff.getByText('方雨晴').tap()
  await staff.getByText('保存').tap()
  await form.getByLabel('佣金').fill('500')
  await form.getByRole('switch').tap()
  await form.getByLabel('期望价格').fill('88000')
  await form.getByText('保存').tap()
  await expect.poll(getOpenLeadCount).toBe(countBefore + 1)

  await openLeads.tap()
  await waitBetweenTaps()
  await screen('manageClue/cluePurchaseList/cluePurchaseList').locator('.record-card').first().tap()
  const lead = screen('manageClue/cluePurchaseDetail/cluePurchaseDetail')
  await lead.getByText('陈静的采购线索').waitFor()
  await lead.getByText('当前归属人：方雨晴').waitFor()
  await waitBetweenTaps()
  await lead.getByText('派发').first().tap()
  await staff.getByText('沈国强').tap()
  await staff.getByText('保存').tap()
  await lead.getByText('当前归属人：沈国强').waitFor()

  // The user corrects the phone number. The form keeps the name and the account that it shows, and saves them with it.
  await waitBetweenTaps()
  await lead.locator('.action-bar').getByText('更多').tap()
  await lead.getByText('编辑需求').tap()
  await form.getByLabel('手机号').fill('13900002548')
  const account = await form.getByLabel('收款账户').inputValue()
  expect(account).toMatch(/^\d{19}$/)
  const saveRequest = page.waitForRequest('**/purchaseLeads/save')
  await form.getByText('保存').tap()
  const customerInfo = { id: '', phone: '13900002548', name: '陈静', receiverAccounts: account }
  expect((await saveRequest).postDataJSON()).toMatchObject({ customerId: '', customerInfo })
  await lead.getByText('13900002548').first().waitFor()
  await lead.getByText('500元').waitFor()
  await lead.getByText('8.8万元').waitFor()

  const followUp = screen('manageClue/cluePurchaseFollowUp/cluePurchaseFollowUp')
  const saveButton = followUp.locator('.title-bar').getByText('保存')
  await lead.locator('.action-bar').getByText('跟进').tap()
  await followUp.getByText('微信').tap()
  await followUp.getByLabel('跟进内容').fill('周六来店看车')
  await saveButton.tap()
  await followUp.locator('.form-failure').getByText('请选择意向等级').waitFor()
  await followUp.getByText('H级').tap()
  await saveButton.tap()
  await lead.getByText('1天后跟进').waitFor()

  await waitBetweenTaps()
  await lead.locator('.action-bar').getByText('跟进').tap()
  await followUp.getByText('信息真实').tap()
  await followUp.getByLabel('跟进内容').fill('车况属实')
  await waitBetweenTaps()
  await followUp.locator('.form-row', { hasText: '评估师' }).last().getByRole('button').tap()
  await staff.getByText('方雨晴').tap()
  await staff.getByText('保存').tap()
  await saveButton.tap()

  // The new ticket is shown now. The screens below it have been updated.
  const ticket = screen('manageWorkOrder/assessDetail/assessDetail')
  await ticket.getByText('当前所属评估师：方雨晴').waitFor()
  await expect.poll(getOpenLeadCount).toBe(countBefore)
  await expect.poll(() => lead.textContent()).toContain('车况属实')
  expect(await lead.locator('.action-bar').count()).toBe(0)
})

test('a user who may only follow up leads and tickets sees no other action, and not the price of a quotation', async () => {
  const { screen, restart, postToStandIn } = await openPhone('', { user: 'sales' })
  const perms = ['purchase_lead:followup', 'sale_lead:followup', 'ticket:followup']
  await postToStandIn('standin/permissions', { username: 'sales', perms })
  for (const route of [
    'manageClue/cluePurchaseDetail/cluePurchaseDetail',
    'manageClue/clueSaleDetail/clueSaleDetail',
    'manageWorkOrder/assessDetail/assessDetail',
  ]) {
    await restart(`${route}?id=3`)
    const detail = screen(route)
    await expect.poll(() => detail.locator('.action-bar button').allInnerTexts()).toEqual(['跟进'])
    const forbiddenTexts = detail.getByText(/派发|报价 \d/)
    expect(await forbiddenTexts.count()).toBe(0)
  }
})

test('a user who may edit and assign leads and tickets, but not delete them, finds no button for it', async () => {
  const { screen, restart, postToStandIn } = await openPhone('', { user: 'sales' })
  const perms = ['purchase_lead', 'sale_lead', 'ticket'].flatMap(record =>
    ['followup', 'edit', 'distribute'].map(action => `${record}:${action}`),
  )
  await postToStandIn('standin/permissions', { username: 'sales', perms })
  for (const [route, menu] of [
    ['manageClue/cluePurchaseDetail/cluePurchaseDetail', ['编辑需求']],
    ['manageClue/clueSaleDetail/clueSaleDetail', ['编辑需求']],
    ['manageWorkOrder/assessDetail/assessDetail', ['评估派发']],
  ] as const) {
    await restart(`${route}?id=3`)
    await screen(route).locator('.action-bar').getByText('更多').tap()
    await expect.poll(() => screen(route).locator('.app-sheet li').allInnerTexts()).toEqual(menu)
  }
})
