import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

const route = 'gallery/runtime/stack'
const start = () => openPhone(`/${route}`, { gallery: true })

test('screens stack up, each with its own state, and go back by button, browser and program', async () => {
  const { page, screen } = await start()
  const tap = (text: string) => screen(route).getByText(text, { exact: true }).tap()
  const title = () => screen(route).locator('h2').innerText()

  await screen(route)
    .locator('.page-body')
    .evaluate(body => body.scrollTo(0, 300))
  await screen(route)
    .getByText('再开', { exact: true })
    .evaluate((button: HTMLElement) => button.click())
  await expect.poll(title).toBe('第 2 层 100% & 更多+')
  expect(page.url()).toMatch(/#\/gallery\/runtime\/stack$/)
  await tap('再开')
  await expect.poll(title).toContain('第 3 层')

  await page.goBack()
  await expect.poll(title).toContain('第 2 层')
  await expect.poll(() => screen(route).locator('.log').innerText()).toBe('show, hide, show')
  await tap('再开')
  await expect.poll(title).toContain('第 3 层')
  await tap('退两层')
  await expect.poll(title).toContain('第 1 层')
  expect(
    await screen(route)
      .locator('.page-body')
      .evaluate(body => body.scrollTop),
  ).toBe(300)
  await expect.poll(() => page.locator('.page').count()).toBe(1)
})

test('a screen that opened by itself closes alone, however many steps it goes back', async () => {
  const { screen } = await start()
  const title = () => screen(route).locator('h2').innerText()
  await screen(route).getByText('再开', { exact: true }).tap()
  await expect.poll(title).toContain('第 2 层')
  await screen(route).getByText('消息').tap()
  await expect.poll(title).toContain('第 102 层')
  await screen(route).getByText('退两层').tap()
  await expect.poll(title).toContain('第 2 层')
})

test('moves made at once come out in order', async () => {
  const { screen } = await start()
  const title = () => screen(route).locator('h2').innerText()
  await screen(route).getByText('再开', { exact: true }).tap()
  await expect.poll(title).toContain('第 2 层')
  await screen(route).getByText('退后再开').tap()
  await expect.poll(title).toContain('第 50 层')
  await screen(route).getByLabel('返回').tap()
  await expect.poll(title).toContain('第 1 层')
})

test('a screen may hold the user back, and a wrong route opens nothing', async () => {
  const { page, screen } = await start()
  const title = () => screen(route).locator('h2').innerText()
  await screen(route).getByText('再开', { exact: true }).tap()
  await expect.poll(title).toContain('第 2 层')
  await screen(route).getByText('留住').tap()
  await page.goBack()
  await expect.poll(() => screen(route).locator('.log').innerText()).toContain('back by user')
  expect(await title()).toContain('第 2 层')
  await screen(route).getByText('无此页').tap()
  await page.getByText('页面不存在').waitFor()
  await screen(route).getByText('留住').tap()
  await page.evaluate(() => (window as unknown as { hostEvent(name: string): void }).hostEvent('back_press'))
  await expect.poll(title).toContain('第 1 层')
})

test('a transparent window shows the screen below and answers on its channel', async () => {
  const { screen } = await start()
  await screen(route).getByText('提问').tap()
  const panel = screen('gallery/runtime/panel')
  await panel.getByText('几层？1').waitFor()
  expect(await screen(route).isVisible()).toBe(true)
  await panel.getByText('回答').tap()
  await expect.poll(() => screen(route).locator('.answer').innerText()).toBe('一层')
})

test('title buttons report their place in the route, and the pull from the top refreshes', async () => {
  const { screen, pullDown } = await start()
  const log = () => screen(route).locator('.log').innerText()
  await expect.poll(() => screen(route).locator('.title-bar button').count()).toBe(1)
  await screen(route).getByLabel('搜索').tap()
  await expect.poll(log).toBe('show, button 1')

  await pullDown(screen(route))
  await expect.poll(log).toBe('show, button 1, pull')
  const band = screen(route).getByLabel('刷新')
  await expect.poll(() => band.count()).toBe(0)

  const touch = (type: string, ...tops: number[]) =>
    screen(route)
      .locator('.page-body')
      .evaluate(
        (target, [type, tops]) => {
          const touches = tops.map(
            (clientY, identifier) => new Touch({ identifier, target, clientY, clientX: 9 }),
          )
          target.dispatchEvent(new TouchEvent(type, { touches }))
        },
        [type, tops] as const,
      )
  await touch('touchstart', 100)
  await touch('touchmove', 300)
  await expect.poll(() => band.count()).toBe(1)
  await touch('touchstart', 300, 400)
  await expect.poll(() => band.count()).toBe(0)
})
