import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a decision counts once, for the record that was read', async () => {
  const { page, screen, pause } = await openPhone(
    '/manageOrder/orderPurchaseApplyReturn/orderPurchaseApplyReturnRecord?vehicleId=3',
  )
  const detail = screen('manageApproval/approvalDetail/approvalPurchaseReturnDetail')
  const examination = screen('manageApproval/approvalDetail/approvalExamine')
  await page.getByText('发起人：').tap()
  await pause()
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
    await page.getByText('是否确认通过此采购退车审核！').waitFor()
    await page.getByText('确定', { exact: true }).tap()
  }
  await approve()
  await page.getByText('网络请求失败！').waitFor()
  // It has arrived: sent once more, it would pass the next step.
  await approve()
  await examination.waitFor({ state: 'detached' })
  expect(sent).toBe(1)

  await detail.getByText('审批详情', { exact: true }).last().tap()
  await detail.getByText('里程已核实').waitFor()
  expect(await detail.getByText('去审核').count()).toBe(0)
})
