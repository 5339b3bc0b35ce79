import { expect, test } from 'vitest'
import { useDisplayedChoice } from './displayedChoice'

test('after a refusal store and date are those of the records on screen', async () => {
  const [store, date] = [useDisplayedChoice('杭州'), useDisplayedChoice('本月')]
  const ask = (answer: Promise<unknown>) => store.track(date.track(answer)).catch(() => {})

  store.selected = '深圳'
  const overtaken = ask(Promise.resolve())
  date.selected = '今日'
  const latest = ask(new Promise((_, refuse) => setTimeout(refuse)))
  await Promise.all([overtaken, latest])
  expect([store.selected, date.selected]).toEqual(['杭州', '本月'])

  store.selected = '深圳'
  await ask(Promise.resolve())
  expect([store.displayed, date.displayed]).toEqual(['深圳', '本月'])
})
