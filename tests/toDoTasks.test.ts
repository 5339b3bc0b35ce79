import { expect, test } from 'vitest'
import { expectAllToContain, openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user filters their tasks by overdue ones, opens one, and searches for a car in all kinds of tasks', async () => {
  const { page, screen, postToStandIn, waitBetweenTaps } = await openPhone(
    '/pages/toDoTasks/toDoTasks?type=2',
  )
  const tasks = screen('pages/toDoTasks/toDoTasks')
  const cards = tasks.locator('.record-card')

  await cards.first().waitFor()
  // If the tasks of today can't be loaded, the list and the selected tab stay as they are.
  await postToStandIn('standin/failures', {
    'erp-manage-opportunity/v2/saleLeads/taskPageList': { nullData: true, times: 1 },
  })
  await tasks.getByText('今日(').tap()
  await waitForToast(page, '数据返回失败')
  expect(await tasks.locator('.todo-list [aria-pressed=true]').innerText()).toBe('全部')

  await tasks.getByText('已逾期(').tap()
  await expectAllToContain(cards, '逾期')
  const [name] = (await cards.first().locator('h2').textContent())!.match(/\S+/)!
  await waitBetweenTaps()
  await cards.first().tap()
  const lead = screen('manageClue/clueSaleDetail/clueSaleDetail')
  await lead.getByText(name).first().waitFor()
  await lead.getByLabel('返回').tap()

  // The search also applies to the kinds of tasks that aren't shown now.
  await tasks.getByPlaceholder('车辆名称/VIN码').fill('宝马')
  await tasks.getByPlaceholder('车辆名称/VIN码').press('Enter')
  await expectAllToContain(cards, '宝马')
  await tasks.getByRole('button', { name: '评估工单(' }).first().tap()
  await expectAllToContain(cards, '宝马')

  // If the search fails, the numbers of the previous result disappear together with its tasks.
  await postToStandIn('standin/failures', { 'erp-manage-ticket/v2/tickets/taskPageList': { code: 'A0500' } })
  await tasks.getByPlaceholder('车辆名称/VIN码').fill('奥迪')
  await tasks.getByPlaceholder('车辆名称/VIN码').press('Enter')
  await tasks.getByText('点击重试').waitFor()
  expect(await tasks.locator('.todo-list nav').innerText()).not.toContain('(')
})

test('a user rejects an approval and returns to the list: the approval is gone, and the scroll position is the same', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/pages/toDoTasks/toDoTasks?type=6')
  const tasks = screen('pages/toDoTasks/toDoTasks')
  const cards = tasks.locator('.record-card')
  const getCount = async () => parseInt((await tasks.getByText(/^审批\(/).innerText()).slice(3))
  await cards.first().waitFor()
  const countBefore = await getCount()
  await tasks.locator('.list-footer').scrollIntoViewIfNeeded()
  await expect.poll(() => cards.count()).toBe(countBefore)

  const approvalNumbers = (await cards.allTextContents()).map(text => /SP\d+/.exec(text)![0])
  const [rejectedTask, nextTask] = [
    tasks.getByText(approvalNumbers[13]!),
    tasks.getByText(approvalNumbers[14]!),
  ]
  await rejectedTask.scrollIntoViewIfNeeded()
  const positionBefore = (await rejectedTask.boundingBox())!.y
  await rejectedTask.tap()
  await page.getByText('去审核').tap()
  const reviewForm = screen('manageApproval/approvalDetail/approvalExamine')
  await reviewForm.locator('textarea').fill('资料不全')
  await reviewForm.getByText('驳回').tap()
  await page.getByText('确定', { exact: true }).tap()
  await reviewForm.waitFor({ state: 'detached' })
  await waitBetweenTaps()
  await page.goBack()

  await rejectedTask.waitFor({ state: 'detached' })
  expect(await getCount()).toBe(countBefore - 1)
  expect((await nextTask.boundingBox())!.y).toBeCloseTo(positionBefore, -1)
})

test('a user reloads a list of tasks while the server sends smaller pages, and no task is missing', async () => {
  const { page, screen } = await openPhone('/pages/toDoTasks/toDoTasks?type=6')
  await page.clock.install()
  const tasks = screen('pages/toDoTasks/toDoTasks')
  const cards = tasks.locator('.record-card')
  await cards.first().waitFor()
  await tasks.locator('.list-footer').scrollIntoViewIfNeeded()
  await tasks.getByText('没有更多了').waitFor()
  const countBefore = await cards.count()
  expect(countBefore).toBeGreaterThan(10)
  await page.route(/approvalBusinesses.taskPageList/, route => {
    const query = route.request().postData()!
    return route.continue({ postData: query.replace(/pageSize=\d+/, 'pageSize=10') })
  })
  await page.clock.fastForward('00:02:00')
  const secondPageRequest = page.waitForRequest(request => !!request.postData()?.includes('pageNum=2'))
  await page.evaluate(`hostEvent('app_hide'); hostEvent('app_show')`)
  await secondPageRequest
  await expect.poll(() => cards.count()).toBe(countBefore)
})

test("a user opens a tab whose numbers can't be loaded, and the previous tab and its numbers stay", async () => {
  const { page, screen, postToStandIn } = await openPhone('/pages/toDoTasksStore/toDoTasksStore')
  const storeTasks = screen('pages/toDoTasksStore/toDoTasksStore')
  const numbersBefore = await storeTasks.locator('tbody').innerText()
  await postToStandIn('standin/failures', {
    'erp-manage-bi/v1/followUpLeads': { code: 'A0500', msg: '服务繁忙' },
  })
  await storeTasks.getByText('销售线索(').tap()
  await waitForToast(page, '服务繁忙')
  expect(await storeTasks.locator('tbody').innerText()).toBe(numbersBefore)
  expect(await storeTasks.locator('.chosen').innerText()).toContain('采购线索')
  await postToStandIn('standin/failures')
  await storeTasks.getByText('销售线索(').tap()
  await expect.poll(() => storeTasks.locator('.chosen').innerText()).toContain('销售线索')
})

test('a user selects another store, and the to-do screen shows the tasks of this store', async () => {
  const { screen } = await openPhone('/pages/toDoTasks/toDoTasks?type=2')
  const tasks = screen('pages/toDoTasks/toDoTasks')
  const cards = tasks.locator('.record-card')
  await cards.first().waitFor()
  await tasks.locator('.header-store').tap()
  const stores = screen('manageCommon/commonChooseStore/commonChooseStore')
  await stores.getByText('华东大区').tap()
  await stores.getByText('杭州西湖店').tap()
  await stores.getByText('确定').tap()

  await expectAllToContain(cards, '杭州西湖店')
  const tabText = await tasks.locator('.tab-strip .chosen').textContent()
  expect(tabText!.trim()).toBe(`销售线索(${await cards.count()})`)
})

test('a user sees only the kinds of tasks that they have a permission for, each with its own tasks', async () => {
  const { screen, postToStandIn, restart } = await openPhone('', { user: 'xuwenbo' })
  const tasks = screen('pages/toDoTasks/toDoTasks')
  const tabTexts = tasks.locator('.tab-strip')
  for (const [perm, tab, detailRoute] of [
    ['clew:manage:purchase', '采购线索', 'manageClue/cluePurchaseDetail/cluePurchaseDetail'],
    ['accreditation:manage', '办证', 'manageAuction/auctionDetail/auctionDetail'],
    ['finance:manage:purchase', '采购付款', 'manageFinance/financeDetail/financePurchasePaymentDetail'],
    ['finance:manage:sale', '销售收款', 'manageFinance/financeDetail/financeSalesCollectionDetail'],
  ] as const) {
    await postToStandIn('standin/permissions', { username: 'xuwenbo', perms: [perm] })
    await restart('pages/toDoTasks/toDoTasks')
    await expect.poll(() => tabTexts.innerText()).toMatch(new RegExp(`^${tab}\\(\\d+\\)$`))
    const count = Number(/\d+/.exec(await tabTexts.innerText())![0])
    await expect.poll(() => tasks.locator('.record-card').count()).toBe(Math.min(count, 20))
    await tasks.locator('.record-card').first().tap()
    await screen(detailRoute).waitFor()
  }
})

test('a user opens the progress of the paperwork for a car, and edits its delivery note', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/pages/certificateHandle/certificateHandleList')
  const list = screen('pages/certificateHandle/certificateHandleList')
  await list.getByText('办证中(').tap()
  await list.getByRole('button', { name: '办证中(', pressed: true }).waitFor()
  await list.locator('.record-card').first().tap()
  // Wait for the page itself: when it is requested, the browser can't go back to the list yet.
  await page.frameLocator('iframe').getByText('办证进度').waitFor()
  await page.goBack()
  await waitBetweenTaps()
  const deliveryNoteUrl = `**/${encodeURIComponent('交车单')}.png`
  await Promise.all([page.waitForRequest(deliveryNoteUrl), list.getByText('编辑交车单').first().tap()])
})
