import { expect, test } from 'vitest'
import { toPinyin } from './toPinyin'

test.each([
  ['你好', 'NiHao', 'NH'],
  ['A1b', 'A1B', 'AB'],
  ['吕 小姐', 'LvXiaoJie', 'LXJ'],
  // Surnames with a special pronunciation, a traditional character, and a rare one
  ['单', 'Shan', 'S'],
  ['曾', 'Zeng', 'Z'],
  ['陳', 'Chen', 'C'],
  ['喆', 'Zhe', 'Z'],
  ['7-，😀', '7', ''],
  ['', '', ''],
])('converts %s to %s', (text, pinyin, initials) => {
  expect(toPinyin.chineseToPinYin(text)).toBe(pinyin)
  expect(toPinyin.chineseToInitials(pinyin)).toBe(initials)
})
