import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a user finds what is overdue, opens it, and looks for a car in all kinds of tasks', async () => {
  const { screen, pause } = await openPhone('/pages/toDoTasks/toDoTasks?type=2')
  const toDos = screen('pages/toDoTasks/toDoTasks')
  const cards = toDos.locator('.record-card')

  await toDos.getByText('已逾期(').tap()
  await expect.poll(() => cards.filter({ hasNotText: '逾期' }).count()).toBe(0)
  const name = await cards
    .first()
    .locator('h3')
    .first()
    .evaluate(it => it.firstChild!.textContent!.trim())
  await pause()
  await cards.first().tap()
  const lead = screen('manageClue/clueSaleDetail/clueSaleDetail')
  await lead.getByText(name).first().waitFor()
  await lead.getByLabel('返回').tap()

  // The kinds that are not on show ask again, too.
  await toDos.getByPlaceholder('车辆名称/VIN码').fill('宝马')
  await toDos.getByPlaceholder('车辆名称/VIN码').press('Enter')
  await expect.poll(() => cards.filter({ hasNotText: '宝马' }).count()).toBe(0)
  await toDos.getByRole('button', { name: '评估工单(' }).first().tap()
  await expect.poll(() => cards.count()).toBeGreaterThan(0)
  await expect.poll(() => cards.filter({ hasNotText: '宝马' }).count()).toBe(0)
})
