/*
 * Checks date formatting, query parsing, the permission check and the guard against double taps.
 * The first two run from tables of inputs and expected texts. The permission test swaps the record
 * in the shared user store before each call, and the tap test replaces the clock, so half a second
 * passes at once.
 */
import { expect, test, vi } from 'vitest'
import type { UserInfo } from '@/common/api/types/system'
import { useUserInfoStore } from '@/store'
import { isHaveAuthority } from './isHaveAuthority'
import { noMultipleClicks } from './noMultipleClicks'
import { dateFormat, getQuery } from './tools'

// The number of letters sets only a minimum width, so "YY" still gives "2023".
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

// The fragment stays in the value of "p", a lone "%" can't be decoded and comes back raw, and "el"
// must not match the end of "tel".
test.each([
  ['https://a.cn/x?No=12&p=1#top', 'no', '12'],
  ['https://a.cn/x?No=12&p=1#top', 'p', '1#top'],
  ['a=%E4%BD%A0&b=1', 'a', '你'],
  ['?a=100%', 'a', '100%'],
  ['?tel=1', 'el', null],
])('getQuery %s, %s', (link, name, value) => {
  expect(getQuery(link, name)).toBe(value)
})

test('isHaveAuthority checks roles and permissions', () => {
  const user = useUserInfoStore()
  const hasPermission = (record: UserInfo, permission: string) => {
    user.userInfo = record
    return isHaveAuthority(permission)
  }
  // Without a `roles` field the answer is false although the permission is listed. An empty list
  // is enough.
  expect(hasPermission({ perms: ['a'] }, 'a')).toBe(false)
  expect(hasPermission({ roles: [], perms: ['a'] }, 'a')).toBe(true)
  expect(hasPermission({ roles: ['X'], perms: ['a'] }, '')).toBe(false)
  expect(hasPermission({ roles: ['X'] }, 'a')).toBe(false)
  expect(hasPermission({ roles: ['ROOT'] }, '')).toBe(true)
})

test('noMultipleClicks ignores a second tap within half a second, unless the first one has failed', () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockReturnValue()
  const onTap = vi.fn()
  noMultipleClicks(onTap, 0)
  noMultipleClicks(onTap, 1)
  expect(onTap.mock.calls).toEqual([[0]])
  vi.advanceTimersByTime(500)
  // The error doesn't leave `noMultipleClicks`, and the tap right after it still counts.
  noMultipleClicks(() => {
    throw new Error('broken')
  })
  noMultipleClicks(onTap)
  expect(onTap.mock.calls).toEqual([[0], []])
  vi.advanceTimersByTime(500)
  vi.useRealTimers()
})
