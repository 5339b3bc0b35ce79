import { expect, test, vi } from 'vitest'
import type { UserInfo } from '@/common/api/types/system'
import { useUserInfoStore } from '@/store'
import { isHaveAuthority } from './isHaveAuthority'
import { noMultipleClicks } from './noMultipleClicks'
import { dateFormat, getQuery } from './tools'

test.each([
  ['YYYY-mm-dd', '2023-05-06 12:30:00.123', '2023-05-06'],
  ['YYYY-m-d', '2023-05-06', '2023-5-6'],
  ['YYYY-mm', '2023-05', '2023-05'],
  ['YYYY-mm-dd HH:MM:SS', '2023-05-06T07:08:09', '2023-05-06 07:08:09'],
  ['YY', '2023-05-06', '2023'],
  ['YYYY-mm-dd', '', ''],
  ['YYYY-mm-dd', null, ''],
])('dateFormat %s of %s', (pattern, date, text) => {
  expect(dateFormat(pattern, date)).toBe(text)
})

test.each([
  ['https://a.cn/x?No=12&p=1#top', 'no', '12'],
  ['https://a.cn/x?No=12&p=1#top', 'p', '1#top'],
  ['a=%E4%BD%A0&b=1', 'a', '你'],
  ['?a=100%', 'a', '100%'],
  ['?tel=1', 'el', null],
])('getQuery %s, %s', (link, name, value) => {
  expect(getQuery(link, name)).toBe(value)
})

test('permissions follow roles and codes', () => {
  const user = useUserInfoStore()
  const can = (record: UserInfo, code: string) => {
    user.userInfo = record
    return isHaveAuthority(code)
  }
  expect(can({ perms: ['a'] }, 'a')).toBe(false)
  expect(can({ roles: [], perms: ['a'] }, 'a')).toBe(true)
  expect(can({ roles: ['X'], perms: ['a'] }, '')).toBe(false)
  expect(can({ roles: ['X'] }, 'a')).toBe(false)
  expect(can({ roles: ['ROOT'] }, '')).toBe(true)
})

test('a second tap within half a second is dropped, a failed one frees the next', () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockReturnValue()
  const tap = vi.fn()
  noMultipleClicks(tap, 0)
  noMultipleClicks(tap, 1)
  expect(tap.mock.calls).toEqual([[0]])
  vi.advanceTimersByTime(500)
  noMultipleClicks(() => {
    throw new Error('broken')
  })
  noMultipleClicks(tap)
  expect(tap.mock.calls).toEqual([[0], []])
  vi.advanceTimersByTime(500)
  vi.useRealTimers()
})
