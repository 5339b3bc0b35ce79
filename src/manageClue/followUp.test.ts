import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { getIntentionLevel } from '@/common/api/module/configManage'
import type { LeadFollowUpForm } from '@/common/api/types/clueManage'
import { useStore } from '@/store'
import { runOnPage } from '../../tests/runOnPage'
import { newFollowUp, useFollowUp } from './followUp'

vi.mock('@/common/api/module/configManage', () => ({ getIntentionLevel: vi.fn(async () => ({ data: [] })) }))

test('the levels are those of the region of a lead, whoever has its store', () => {
  useStore().mutationsStoreList([{ value: 11, label: '华东', children: [{ value: 101, label: '西湖店' }] }])
  const codes = { fileCode: '', formCode: '', typeCode: '' }
  for (const storeId of ['999', '101']) {
    runOnPage(() => useFollowUp(reactive(newFollowUp() as unknown as LeadFollowUpForm), { type: 1, codes }), {
      regionId: '12',
      storeId,
    })
  }
  expect(vi.mocked(getIntentionLevel).mock.calls).toEqual([
    [{ regionId: '12', type: 1 }],
    [{ regionId: '11', type: 1 }],
  ])
})
