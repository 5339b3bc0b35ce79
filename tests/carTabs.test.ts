import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

const route = 'manageCar/carDetail/carDetail'

test('a customer who has looked at the car becomes a lead, once, and then matches the car', async () => {
  const { page, screen, restart } = await openPhone(`/${route}?id=1`)
  const car = screen(route)
  const matches = car.locator('.card-customer')
  await matches.first().waitFor()
  const before = await matches.count()

  await car.getByText('商机', { exact: true }).tap()
  await car.getByText('最近7天').tap()
  await car.getByText('最近30天').tap()
  const first = car.locator('.record-card').first()
  await first.getByText('转线索', { exact: true }).tap()
  await page.getByText('是否确认转为线索？').waitFor()
  await page.getByRole('button', { name: '确定' }).tap()
  await first.getByText('已转线索').waitFor()

  await restart(`${route}?id=1`)
  await expect.poll(() => matches.count()).toBe(before + 1)
  await car.getByText('商机', { exact: true }).tap()
  await first.getByText('已转线索').waitFor()

  await first.getByText('共浏览了').tap()
  const history = screen('manageCar/carOpportunityDetail/carOpportunityDetail')
  await history.getByText('奥迪A4L 2024款').first().tap()
  await expect.poll(() => page.locator(`[data-route="${route}"]`).count()).toBe(2)
})
