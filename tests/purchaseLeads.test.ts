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
  await row('线索来源').getByText('请选择').tap()
  await form.locator('.app-sheet').getByText('电话咨询').tap()
  await row('大区门店').getByText('请选择').tap()
  await form.locator('.app-sheet').getByText('确定').tap()
  await form.getByLabel('手机号').fill('13905712548')
  await expect.poll(() => form.getByLabel('客户姓名').inputValue()).toBe('陈静')
  await row('意向等级').getByText('A级').tap()
  await form.getByText('保存').tap()
  await expect.poll(getOpenLeadCount).toBe(countBefore + 1)

  await openLeads.tap()
  await waitBetweenTaps()
  await screen('manageClue/cluePurchaseList/cluePurchaseList').locator('.record-card').first().tap()
  const lead = screen('manageClue/cluePurchaseDetail/cluePurchaseDetail')
  await lead.getByText('陈静的采购线索').waitFor()
  await waitBetweenTaps()
  await lead.getByText('派发').first().tap()
  const staff = screen('manageCommon/commonDistribute/commonDistribute')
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
  await saveButton.tap()

  // The new ticket is shown now. The screens below it have been updated.
  await expect.poll(getOpenLeadCount).toBe(countBefore)
  await expect.poll(() => lead.textContent()).toContain('车况属实')
  expect(await lead.locator('.action-bar').count()).toBe(0)
})
