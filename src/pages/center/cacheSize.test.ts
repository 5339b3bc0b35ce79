/*
 * Checks the unit limits and the cut-off decimals: 1048575 bytes are 1023.999 KB, shown as
 * 1023.99KB.
 */
import { expect, test } from 'vitest'
import { formatFileSize } from './cacheSize'

test.for([
  [0, '0B'],
  [1023, '1023B'],
  [1024, '1KB'],
  [1536, '1.5KB'],
  [1048575, '1023.99KB'],
  [1048576, '1M'],
  [1182793, '1.12M'],
] as const)('%i bytes are %s', ([bytes, text]) => {
  expect(formatFileSize(bytes)).toBe(text)
})
