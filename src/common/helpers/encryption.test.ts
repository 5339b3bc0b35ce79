import { expect, test } from 'vitest'
import { decrypt } from '../../../standin/signInKey'
import { encryption } from './encryption'

test.each(['admin', '陈立', '', 'x'.repeat(117)])('the server can decrypt "%s"', async text => {
  const ciphers = [await encryption(text), await encryption(text)]
  expect(ciphers[0]).not.toBe(ciphers[1])
  expect(ciphers.map(cipher => decrypt(cipher as string))).toEqual([text, text])
})

test('returns false for more than 117 bytes: a Chinese character has 3', async () => {
  expect(await encryption('密'.repeat(39))).toHaveLength(172)
  expect(await encryption('密'.repeat(40))).toBe(false)
})
