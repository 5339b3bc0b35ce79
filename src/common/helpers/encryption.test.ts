import { expect, test } from 'vitest'
import { decrypt } from '../../../standin/signInKey'
import { encryption } from './encryption'

test.each(['admin', '陈立', '', 'x'.repeat(117)])('the service reads "%s" again', async text => {
  const ciphers = [await encryption(text), await encryption(text)]
  expect(ciphers[0]).not.toBe(ciphers[1])
  expect(ciphers.map(cipher => decrypt(cipher as string))).toEqual([text, text])
})

test('bytes count, not letters: what the key can not take is refused', async () => {
  expect(await encryption('密'.repeat(39))).toHaveLength(172)
  expect(await encryption('密'.repeat(40))).toBe(false)
})
