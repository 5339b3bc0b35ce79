import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user scrolls through their login devices page by page and opens one', async () => {
  const { page, screen } = await openPhone('/pages/center/loginInfo/loginInfo')
  const devices = screen('pages/center/loginInfo/loginInfo')
  await devices.getByText('近期登录设备').waitFor()
  // The first page doesn't fill the screen, so the second one loads at once.
  await expect.poll(() => devices.locator('li').count()).toBe(20)
  await devices.locator('.page-body').evaluate(body => body.scrollTo(0, body.scrollHeight))
  await devices.getByText('没有更多了').waitFor()
  expect(await devices.locator('li').count()).toBeGreaterThan(20)

  await devices.locator('li').first().tap()
  const detail = screen('pages/center/loginInfo/loginInfoDetail')
  await detail.getByText('设备ID：device-0').waitFor()
  expect(new URL(page.url()).hash).toBe('#/pages/center/loginInfo/loginInfoDetail')
})

test('a user reloads their login devices after the first page has failed to load', async () => {
  const { page, screen, postToStandIn, restart } = await openPhone()
  await postToStandIn('standin/failures', {
    'erp-system/v1/userLoginRecord/pageList': { code: 'A0500', msg: '稍后再试', times: 1 },
  })
  await restart('pages/center/loginInfo/loginInfo')
  const devices = screen('pages/center/loginInfo/loginInfo')
  await waitForToast(page, '稍后再试')
  await devices.getByText('加载失败，点击重试').tap()
  await expect.poll(() => devices.locator('li').count()).toBe(20)
})
