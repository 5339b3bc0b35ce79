import { expect, test } from 'vitest'
import { useDisplayedChoice } from './displayedChoice'

test('if loading fails, the selected store and period are again those of the data on the screen', async () => {
  const [store, period] = [useDisplayedChoice('杭州'), useDisplayedChoice('本月')]
  const load = (request: Promise<unknown>) =>
    store.displayWhenLoaded(period.displayWhenLoaded(request)).catch(() => {})

  store.selected = '深圳'
  const olderLoad = load(Promise.resolve())
  period.selected = '今日'
  const latestLoad = load(new Promise((_, reject) => setTimeout(reject)))
  await Promise.all([olderLoad, latestLoad])
  expect([store.selected, period.selected]).toEqual(['杭州', '本月'])

  store.selected = '深圳'
  await load(Promise.resolve())
  expect([store.displayed, period.displayed]).toEqual(['深圳', '本月'])
})
