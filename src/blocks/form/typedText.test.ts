import { expect, test } from 'vitest'
import { typedText, type TextKind } from './typedText'

test.each<[TextKind, string, string, string]>([
  ['whole', '12.', '12', '12'],
  ['whole', '1.2', '12', '12'],
  ['whole', '12.5', '', '12'],
  ['whole', '1200.50', '', '1200'],
  ['whole', '12万', '12', '12'],
  ['decimal', '12.', '12', '12.'],
  ['decimal', '12.345', '12.34', '12.34'],
  ['decimal', '1.2.3', '1.2', '1.23'],
  ['digits', '6222 0212-0201', '', '622202120201'],
  ['phone', '+86 138 0013 8000', '', '13800138000'],
  ['plate', '浙a·7k628', '浙A', '浙A7K628'],
  ['plate', '浙Ａ・7K628', '', '浙A7K628'],
  ['phone', '１３８００１３８０００', '', '13800138000'],
  ['text', ' 浙A.1 ', '', ' 浙A.1 '],
])('%s field: "%s" after "%s" is "%s"', (kind, text, before, result) => {
  expect(typedText(kind, text, before)).toBe(result)
})
