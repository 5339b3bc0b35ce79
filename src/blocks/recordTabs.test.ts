import { expect, test, vi } from 'vitest'
import type { PagedList } from './pagedList'
import { useRecordTabs, type RecordTab } from './recordTabs'

test('each answer of the record leads back to the first tab; the others load again as their kind demands', () => {
  const asked: string[] = []
  let hasQuotes = false
  const tab = (text: string, loads: RecordTab['loads'], when?: () => boolean): RecordTab => {
    const list = { reload: vi.fn(async () => void asked.push(text)) } as unknown as PagedList<object>
    return { code: 0, text, loads, when, list }
  }
  const [customers, quotes, same, costs] = [
    tab('customers', 'record'),
    tab('quotes', 'record', () => hasQuotes),
    tab('same', 'once'),
    tab('costs', 'always'),
  ]
  const tabs = useRecordTabs([customers, quotes, same, costs])

  tabs.restart()
  expect(tabs.shown).toEqual([customers, same, costs])
  for (const chosen of [same, costs, customers, same, costs]) tabs.select(chosen)
  expect(asked).toEqual(['customers', 'same', 'costs', 'costs'])

  asked.length = 0
  hasQuotes = true
  tabs.restart()
  expect(tabs.current).toBe(customers)
  for (const chosen of [quotes, same, costs]) tabs.select(chosen)
  expect(asked).toEqual(['customers', 'quotes', 'costs'])
})
