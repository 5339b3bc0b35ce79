import { expect, test } from 'vitest'
import { getAllowedActions } from './actions'

test('an action is allowed if the user has its permission and its condition is met', () => {
  const run = () => {}
  const actions = getAllowedActions(
    ['order:edit', 'order:pay'],
    [
      { text: '编辑', perm: 'order:edit', run },
      { text: '付款', perm: 'order:pay', when: 0, run },
      { text: '删除', perm: 'order:delete', when: true, run },
      { text: '分享', run },
    ],
  )
  expect(actions.map(({ text }) => text)).toEqual(['编辑', '分享'])
})
