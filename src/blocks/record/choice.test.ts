import { expect, test } from 'vitest'
import { useChoice } from './choice'

test('after a refusal store and date are those of the records on screen', async () => {
  const [store, date] = [useChoice('杭州'), useChoice('本月')]
  const ask = (answer: Promise<unknown>) => store.settle(date.settle(answer)).catch(() => {})

  store.now = '深圳'
  const overtaken = ask(Promise.resolve())
  date.now = '今日'
  const latest = ask(new Promise((_, refuse) => setTimeout(refuse)))
  await Promise.all([overtaken, latest])
  expect([store.now, date.now]).toEqual(['杭州', '本月'])

  store.now = '深圳'
  await ask(Promise.resolve())
  expect([store.shown, date.shown]).toEqual(['深圳', '本月'])
})
