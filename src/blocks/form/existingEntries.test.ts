import { expect, test } from 'vitest'
import type { FollowUpForm } from '@/common/api/types/common'
import { findFollowUps } from './existingEntries'

const followUps = [
  { statusName: '继续跟进', content: '再联系', follower: '小李', createTime: '10:05' },
  { statusName: '成交', content: '已签约', follower: '小王', createTime: '10:10' },
]

test.each([
  ['finds the existing deal when the sent one has another content', 3, ['成交 已签约']],
  ['finds the existing deal when the sent status is a text', '3', ['成交 已签约']],
  ['finds nothing when the sent follow-up is no deal and has another content', 1, []],
])('findFollowUps() %s', async (_, status, summaries) => {
  const findExisting = findFollowUps(async () => ({ code: '00000', data: followUps }))
  const sent = { status, content: '客户很满意', picUrls: [], imageDeleteIds: [] } as unknown as FollowUpForm
  const entries = await findExisting(sent)
  expect(entries?.map(({ summary }) => summary)).toEqual(summaries)
})
