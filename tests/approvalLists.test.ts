import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a list of approvals asks for what its tabs and its confirmed filter say', async () => {
  const route = 'manageApproval/approvalList/approvalPurchaseList'
  const { page, screen, waitBetweenTaps, pullDown } = await openPhone(`/${route}`)
  const list = screen(route)
  const filter = screen('manageApproval/approvalList/approvalFilter')
  await list.getByText('共找到').waitFor()
  const askedAfter = async (tap: () => Promise<unknown>) => {
    const request = page.waitForRequest(/approvalBusinesses\/pageList/)
    await tap()
    return (await request).postDataJSON() as object
  }
  const openFilter = async () => {
    await waitBetweenTaps()
    await list.getByRole('button', { name: '筛选' }).click()
    await waitBetweenTaps()
  }
  const confirm = () => filter.getByRole('button', { name: '确定' }).click()

  await list.getByRole('button', { name: '待我处理的' }).click()
  const all = await askedAfter(() => page.getByRole('radio', { name: '全部' }).click())
  expect(all).toMatchObject({ status: null, beginDate: '', storeIds: [] })

  await openFilter()
  await filter.getByRole('button', { name: '今年' }).click()
  const beginDate = `${new Date().getFullYear()}-01-01`
  expect(await askedAfter(confirm)).toMatchObject({ status: null, beginDate, storeIds: [] })

  // A period goes on with the days.
  await openFilter()
  await filter.getByRole('button', { name: '1个月内' }).click()
  await askedAfter(confirm)
  // The list takes touches again.
  await list.getByRole('button', { name: '筛选' }).tap({ trial: true })
  await page.clock.install({ time: '2035-05-20T08:00:00+08:00' })
  const nextDay = { beginDate: '2035-04-20', endDate: '2035-05-20' }
  expect(await askedAfter(() => pullDown(list))).toMatchObject(nextDay)
  await openFilter()
  await filter.getByRole('button', { name: '1个月内', pressed: true }).waitFor()
  await filter.getByText('2035-05-20').waitFor()

  await filter.getByRole('button', { name: '重置' }).click()
  expect(await askedAfter(confirm)).toMatchObject({ beginDate: '', endDate: '', storeIds: [] })
})
