import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a user filters a list of approvals by tab, period and store, and the request contains what they chose', async () => {
  const route = 'manageApproval/approvalList/approvalPurchaseList'
  const { page, screen, waitBetweenTaps, pullDown } = await openPhone(`/${route}`)
  const list = screen(route)
  const filter = screen('manageApproval/approvalList/approvalFilter')
  await list.getByText('共找到').waitFor()
  /** Returns the body of the list request that a tap causes. */
  const getRequestAfter = async (tap: () => Promise<unknown>) => {
    const request = page.waitForRequest(/approvalBusinesses\/pageList/)
    await tap()
    return (await request).postDataJSON() as object
  }
  const openFilter = async () => {
    await waitBetweenTaps()
    await list.getByRole('button', { name: '筛选' }).click()
    await waitBetweenTaps()
  }
  const confirmFilter = () => filter.getByRole('button', { name: '确定' }).click()

  await list.getByRole('button', { name: '待我处理的' }).click()
  const requestForAll = await getRequestAfter(() => page.getByRole('radio', { name: '全部' }).click())
  expect(requestForAll).toMatchObject({ type: '01', status: null, beginDate: '', storeIds: [] })

  await openFilter()
  await filter.getByRole('button', { name: '今年' }).click()
  await filter.getByText('选择门店').click()
  const stores = screen('manageCommon/commonChooseStore/commonChooseStoreMultiple')
  await stores.getByText('华东大区').click()
  await stores.getByText('杭州西湖店').click()
  await stores.getByText('确定').click()
  await filter.getByText('杭州西湖店').waitFor()
  const beginDate = `${new Date().getFullYear()}-01-01`
  expect(await getRequestAfter(confirmFilter)).toMatchObject({ status: null, beginDate, storeIds: [101] })

  // A relative period such as "1个月内" moves on when the date changes.
  await openFilter()
  await filter.getByRole('button', { name: '1个月内' }).click()
  await getRequestAfter(confirmFilter)
  // Wait until the loading overlay is gone and the list can be tapped again.
  await list.getByRole('button', { name: '筛选' }).tap({ trial: true })
  await page.clock.install({ time: '2035-05-20T08:00:00+08:00' })
  const movedPeriod = { beginDate: '2035-04-20', endDate: '2035-05-20' }
  expect(await getRequestAfter(() => pullDown(list))).toMatchObject(movedPeriod)
  await openFilter()
  await filter.getByRole('button', { name: '1个月内', pressed: true }).waitFor()
  await filter.getByText('2035-05-20').waitFor()

  await filter.getByRole('button', { name: '重置' }).click()
  expect(await getRequestAfter(confirmFilter)).toMatchObject({ beginDate: '', endDate: '', storeIds: [] })
})
