import { expect, test } from 'vitest'
import { toPinyin } from './toPinyin'

test.each([
  ['你好', 'NiHao', 'NH'],
  ['A1b', 'A1B', 'AB'],
  ['吕 小姐', 'LvXiaoJie', 'LXJ'],
  // Surnames that are read in their own way, a traditional one, and a rare one
  ['单', 'Shan', 'S'],
  ['曾', 'Zeng', 'Z'],
  ['陳', 'Chen', 'C'],
  ['喆', 'Zhe', 'Z'],
  ['7-，😀', '7', ''],
  ['', '', ''],
])('%s is read %s', (text, pinyin, initials) => {
  expect(toPinyin.chineseToPinYin(text)).toBe(pinyin)
  expect(toPinyin.chineseToInitials(pinyin)).toBe(initials)
})
