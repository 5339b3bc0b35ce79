import { expect, test } from 'vitest'
import { getNewPasswordError } from './passwordRule'

const tooShort = '密码长度不少于8位'
const tooWeak = '密码应为8-16位由字母、数字和特殊符号组成'

test.for([
  ['', '请输入新密码'],
  ['abc12!@', tooShort],
  ['abcd1234', tooWeak],
  ['abcd123 ', ''],
  ['abcd123[', tooWeak],
  ['abcd123|\\', tooWeak],
  ['1234567!', tooWeak],
  ['车abcd12!', ''],
  ['abcd123!🚗', tooWeak],
  ['abcd123!\n', tooWeak],
  ['abcdefgh1234567!', ''],
  ['abcdefghi1234567!', tooWeak],
])('the new password "%s" has the error "%s"', ([password, error]) => {
  expect(getNewPasswordError(password!, '请输入新密码')).toBe(error)
})
