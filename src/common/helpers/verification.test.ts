/*
 * Runs the validation rules over texts that they must accept and texts that they must reject. The
 * name in a table row picks the function from a lookup object and also becomes the title of the
 * test.
 */
import { expect, test } from 'vitest'
import { checkCarNum, checkIDCard, checkVIN, isEmail, isPhone, isTel } from './verification'

const rules = { checkCarNum, checkVIN, isPhone, isTel, checkIDCard, isEmail }

test.each<[keyof typeof rules, string[], (string | null | undefined)[]]>([
  [
    'checkCarNum',
    ['京A12345', '京A1234挂', '使A1234学', '京A12345D', '京AD12345', '京AI12345'],
    [
      '京A1234',
      '京A123456',
      '京AI2345',
      '京a12345',
      '京AD1234X',
      '港A12345',
      '京A12345\n',
      '',
      null,
      undefined,
    ],
  ],
  [
    'checkVIN',
    ['LSVAB2180E2100001'],
    [
      'LSVAB2180E210000',
      'LSVAB2180E21000011',
      'lSVAB2180E2100001',
      'ISVAB2180E2100001',
      'QSVAB2180E2100001',
      '',
    ],
  ],
  [
    'isPhone',
    ['13800138000', '19912345678'],
    ['12800138000', '1380013800', '138 0013 8000', '+8613800138000', '', null],
  ],
  [
    'isTel',
    [
      ...['010-12345678', '12345678', '0571-1234567转123', '1234567-12345'],
      ...['400-820-8888', '4008208888', '4008-365-365', '13800138000'],
    ],
    ['1234567-123456', '(010)12345678', '010-123456789', '1234567890', ''],
  ],
  ['checkIDCard', ['123456789012345', '12345678901234567x'], ['1234567890123456', '12345678901234567', '']],
  ['isEmail', ['a.b_c@d.e.cn', 'li@faw-vw.com'], ['a b@c.cn', 'a@b', 'a@b.', '']],
])('%s', (name, validTexts, invalidTexts) => {
  // Comparing the filtered list with an empty one makes a failure show the texts concerned.
  expect(validTexts.filter(text => !rules[name](text))).toEqual([])
  expect(invalidTexts.filter(text => rules[name](text))).toEqual([])
})
