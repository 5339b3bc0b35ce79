/*
 * Checks the highlighting as one string, with brackets around the highlighted parts.
 */
import { expect, test } from 'vitest'
import { highlightKeywords } from './highlight'

// In the second case, "宝马3" is split off first, so "马" finds no match in the remaining "系".
test.for([
  ['宝马3系 宝马', ['宝马'], '[宝马]3系 [宝马]'],
  ['宝马3系', ['宝马3', '马', '系'], '[宝马3][系]'],
  ['2.0T 240', ['2.0'], '[2.0]T 240'],
  ['奥迪(进口) <b>', ['(', '<b>', ''], '奥迪[(]进口) [<b>]'],
  ['Audi', ['audi'], 'Audi'],
] as const)('highlights "%s" by %j as %s', ([text, keywords, expected]) => {
  const parts = highlightKeywords(text, [...keywords])
  expect(parts.map(part => (part.isHighlighted ? `[${part.text}]` : part.text)).join('')).toBe(expected)
})
