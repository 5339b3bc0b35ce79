import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a field tapped twice opens its list: the second tap neither chooses from it nor closes it', async () => {
  const { page } = await openPhone('/gallery/components/pickers', { gallery: true })
  const field = page.locator('.form-row', { hasText: '主营品牌' }).getByRole('button')
  await field.scrollIntoViewIfNeeded()
  const { x, y } = (await field.boundingBox())!
  // The page's clock stands still between the taps, however slow the machine is; the list slides in by itself.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 1000)
  await page.touchscreen.tap(x + 20, y + 20)
  await page.clock.runFor(150)
  await page.waitForTimeout(500)
  await page.touchscreen.tap(x + 20, y + 20)
  await page.clock.runFor(500)
  await page.clock.resume()
  const rows = page.getByRole('checkbox')
  await expect.poll(() => rows.count()).toBeGreaterThan(1)
  expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(0)
  await page.locator('.van-overlay').tap({ position: { x: 9, y: 9 } })
  await expect.poll(() => rows.count()).toBe(0)
})
