import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a field tapped twice opens its list: the second tap neither chooses from it nor closes it', async () => {
  const { page } = await openPhone('/gallery/components/pickers', { gallery: true })
  const field = page.locator('.form-row', { hasText: '主营品牌' }).getByRole('button')
  await field.scrollIntoViewIfNeeded()
  const { x, y } = (await field.boundingBox())!
  for (const pause of [150, 500]) {
    await page.touchscreen.tap(x + 20, y + 20)
    await page.waitForTimeout(pause)
  }
  const rows = page.getByRole('checkbox')
  expect(await rows.count()).toBeGreaterThan(1)
  expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(0)
  await page.locator('.van-overlay').tap({ position: { x: 9, y: 9 } })
  await expect.poll(() => rows.count()).toBe(0)
})
