import { expect, test } from 'vitest'
import { confirmExistingEntry } from './forms'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a decision counts once, for the record that was read', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone(
    '/manageOrder/orderPurchaseApplyReturn/orderPurchaseApplyReturnRecord?vehicleId=3',
  )
  const detail = screen('manageApproval/approvalDetail/approvalPurchaseReturnDetail')
  const examination = screen('manageApproval/approvalDetail/approvalExamine')
  await page.getByText('发起人：').tap()
  await waitBetweenTaps()
  await detail.getByText('去审核').tap()
  await examination.locator('textarea').fill('里程已核实')

  let sent = 0
  await page.route('**/approvalBusinesses/review', async route => {
    sent++
    await route.fetch()
    await route.abort()
  })
  const approve = async () => {
    await examination.getByText('核准').tap()
    await page.getByText('是否确认通过此采购退车审核？').waitFor()
    await page.getByText('确定', { exact: true }).tap()
  }
  await approve()
  await page.getByText('网络请求失败！').waitFor()
  // It has arrived: sent once more, it would pass the next step.
  // The back key only closes the question: it comes again.
  await examination.getByText('核准').tap()
  await page.getByRole('alertdialog').filter({ hasText: '里程已核实' }).waitFor()
  await page.goBack()
  await waitBetweenTaps()
  await examination.getByText('核准').tap()
  await confirmExistingEntry(page, '里程已核实')
  await examination.waitFor({ state: 'detached' })
  expect(sent).toBe(1)

  await detail.getByText('审批详情', { exact: true }).last().tap()
  await detail.getByText('里程已核实').waitFor()
  expect(await detail.getByText('去审核').count()).toBe(0)
})

test('a salesman applies for an order, the manager refuses it in the approval centre, and the salesman reads why', async () => {
  const order = 'manageOrder/orderPurchaseDetail/orderPurchaseDetail'
  const { page, screen, postToStandIn, waitBetweenTaps, restart } = await openPhone(`/${order}?id=7`, {
    user: 'sales',
  })
  /** The same phone in other hands. */
  async function handTo(username: string, route: string) {
    const { data } = await postToStandIn('standin/signIn', { username })
    await page.evaluate(token => sessionStorage.setItem('secure:_qd_user_token_', token), data as string)
    await restart(route)
  }
  const confirm = () => page.getByText('确定', { exact: true }).tap()

  await screen(order).getByText('采购申请').tap()
  const application = screen('manageApproval/approvalApply/approvalApplyPurchase')
  await application.locator('textarea').fill('客户周五前要答复')
  await application.getByText('提交').tap()
  await confirm()
  await application.waitFor({ state: 'detached' })
  await expect.poll(() => screen(order).getByText('采购申请', { exact: true }).count()).toBe(0)

  await handTo('admin', 'manageApproval/approvalManage/approvalManage')
  await page.getByText('采购审批', { exact: true }).tap()
  await waitBetweenTaps()
  await screen('manageApproval/approvalList/approvalPurchaseList').locator('.record-card').first().tap()
  const detail = screen('manageApproval/approvalDetail/approvalPurchaseDetail')
  await detail.getByText('客户周五前要答复').waitFor()
  await waitBetweenTaps()
  await detail.getByText('去审核').tap()
  const examination = screen('manageApproval/approvalDetail/approvalExamine')
  await examination.locator('textarea').fill('价格偏高')
  await examination.getByText('驳回').tap()
  await confirm()
  await examination.waitFor({ state: 'detached' })
  await detail.getByText('去审核').waitFor({ state: 'detached' })

  await handTo('sales', `${order}?id=7`)
  await page.getByText('审批记录').first().tap()
  await page.getByText('价格偏高').waitFor()
  await screen(order).getByText('采购申请', { exact: true }).waitFor()
})
