import { expect, test } from 'vitest'
import { expectAllToContain, openPhone, useBrowser } from './phone'

useBrowser()

test('a user finds what is overdue, opens it, and looks for a car in all kinds of tasks', async () => {
  const { page, screen, postToStandIn, waitBetweenTaps } = await openPhone(
    '/pages/toDoTasks/toDoTasks?type=2',
  )
  const toDos = screen('pages/toDoTasks/toDoTasks')
  const cards = toDos.locator('.record-card')

  await cards.first().waitFor()
  // Without an answer the rows stay what they are, and so does their name.
  await postToStandIn('standin/failures', {
    'erp-manage-opportunity/v2/saleLeads/taskPageList': { nullData: true, times: 1 },
  })
  await toDos.getByText('今日(').tap()
  await page.getByText('数据返回失败').waitFor()
  expect(await toDos.locator('.todo-list [aria-pressed=true]').innerText()).toBe('全部')

  await toDos.getByText('已逾期(').tap()
  await expectAllToContain(cards, '逾期')
  const [name] = (await cards.first().locator('h2').textContent())!.match(/\S+/)!
  await waitBetweenTaps()
  await cards.first().tap()
  const lead = screen('manageClue/clueSaleDetail/clueSaleDetail')
  await lead.getByText(name).first().waitFor()
  await lead.getByLabel('返回').tap()

  // The kinds that are not on show ask again, too.
  await toDos.getByPlaceholder('车辆名称/VIN码').fill('宝马')
  await toDos.getByPlaceholder('车辆名称/VIN码').press('Enter')
  await expectAllToContain(cards, '宝马')
  await toDos.getByRole('button', { name: '评估工单(' }).first().tap()
  await expectAllToContain(cards, '宝马')

  // Where no rows came, the numbers of the former ones are gone as well.
  await postToStandIn('standin/failures', { 'erp-manage-ticket/v2/tickets/taskPageList': { code: 'A0500' } })
  await toDos.getByPlaceholder('车辆名称/VIN码').fill('奥迪')
  await toDos.getByPlaceholder('车辆名称/VIN码').press('Enter')
  await toDos.getByText('点击重试').waitFor()
  expect(await toDos.locator('.todo-list nav').innerText()).not.toContain('(')
})

test('a decided approval has gone when the user comes back, and he is where he was in the list', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/pages/toDoTasks/toDoTasks?type=6')
  const toDos = screen('pages/toDoTasks/toDoTasks')
  const cards = toDos.locator('.record-card')
  const count = async () => parseInt((await toDos.getByText(/^审批\(/).innerText()).slice(3))
  await cards.first().waitFor()
  const before = await count()
  await toDos.locator('.list-footer').scrollIntoViewIfNeeded()
  await expect.poll(() => cards.count()).toBe(before)

  const codes = (await cards.allTextContents()).map(text => /SP\d+/.exec(text)![0])
  const [decided, next] = [toDos.getByText(codes[13]!), toDos.getByText(codes[14]!)]
  await decided.scrollIntoViewIfNeeded()
  const place = (await decided.boundingBox())!.y
  await decided.tap()
  await page.getByText('去审核').tap()
  const examination = screen('manageApproval/approvalDetail/approvalExamine')
  await examination.locator('textarea').fill('资料不全')
  await examination.getByText('驳回').tap()
  await page.getByText('确定', { exact: true }).tap()
  await examination.waitFor({ state: 'detached' })
  await waitBetweenTaps()
  await page.goBack()

  await decided.waitFor({ state: 'detached' })
  expect(await count()).toBe(before - 1)
  expect((await next.boundingBox())!.y).toBeCloseTo(place, -1)
})

test('no task is skipped where the service gives fewer at once than the list holds', async () => {
  const { page, screen } = await openPhone('/pages/toDoTasks/toDoTasks?type=6')
  await page.clock.install()
  const toDos = screen('pages/toDoTasks/toDoTasks')
  const cards = toDos.locator('.record-card')
  await cards.first().waitFor()
  await toDos.locator('.list-footer').scrollIntoViewIfNeeded()
  await toDos.getByText('没有更多了').waitFor()
  const before = await cards.count()
  expect(before).toBeGreaterThan(10)
  await page.route(/approvalBusinesses.taskPageList/, route => {
    const query = route.request().postData()!
    return route.continue({ postData: query.replace(/pageSize=\d+/, 'pageSize=10') })
  })
  await page.clock.fastForward('00:02:00')
  const next = page.waitForRequest(request => !!request.postData()?.includes('pageNum=2'))
  await page.evaluate(`hostEvent('app_hide'); hostEvent('app_show')`)
  await next
  await expect.poll(() => cards.count()).toBe(before)
})

test('what the service refuses leaves the figures under their own name', async () => {
  const { page, screen, postToStandIn } = await openPhone('/pages/toDoTasksStore/toDoTasksStore')
  const figures = screen('pages/toDoTasksStore/toDoTasksStore')
  const names = await figures.locator('tbody').innerText()
  await postToStandIn('standin/failures', {
    'erp-manage-bi/v1/followUpLeads': { code: 'A0500', msg: '服务繁忙' },
  })
  await figures.getByText('销售线索(').tap()
  await page.getByText('服务繁忙').waitFor()
  expect(await figures.locator('tbody').innerText()).toBe(names)
  expect(await figures.locator('.chosen').innerText()).toContain('采购线索')
  await postToStandIn('standin/failures')
  await figures.getByText('销售线索(').tap()
  await expect.poll(() => figures.locator('.chosen').innerText()).toContain('销售线索')
})
