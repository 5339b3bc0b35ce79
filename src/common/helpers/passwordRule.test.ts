import { expect, test } from 'vitest'
import { getNewPasswordError } from './passwordRule'

const short = '密码长度不少于8位'
const weak = '密码应为8-16位由字母、数字和特殊符号组成'

test.for([
  ['', '请输入新密码'],
  ['abc12!@', short],
  ['abcd1234', weak],
  ['abcd123 ', ''],
  ['abcd123[', weak],
  ['abcd123|\\', weak],
  ['1234567!', weak],
  ['车abcd12!', ''],
  ['abcd123!\n', weak],
  ['abcdefgh1234567!', ''],
  ['abcdefghi1234567!', weak],
])('the new password "%s" gets "%s"', ([password, failure]) => {
  expect(getNewPasswordError(password!, '请输入新密码')).toBe(failure)
})
