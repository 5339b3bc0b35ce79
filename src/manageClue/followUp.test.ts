import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { getIntentionLevel } from '@/common/api/module/configManage'
import type { ClueFollowUpForm } from '@/common/api/types/clueManage'
import { useStore } from '@/store'
import { withPage } from '../../tests/withPage'
import { newFollowUp, useFollowUp } from './followUp'

vi.mock('@/common/api/module/configManage', () => ({ getIntentionLevel: vi.fn(async () => ({ data: [] })) }))

test('the levels are those of a store that the user has; another one has none', () => {
  useStore().mutationsStoreList([{ value: 11, label: '华东', children: [{ value: 101, label: '西湖店' }] }])
  const codes = { fileCode: '', formCode: '', typeCode: '' }
  for (const storeId of ['999', '101']) {
    withPage(() => useFollowUp(reactive(newFollowUp() as unknown as ClueFollowUpForm), { type: 1, codes }), {
      regionId: '11',
      storeId,
    })
  }
  expect(vi.mocked(getIntentionLevel).mock.calls).toEqual([[{ regionId: 11, type: 1 }]])
})
