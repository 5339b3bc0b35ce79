import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { getIntentionLevel } from '@/common/api/module/configManage'
import type { LeadFollowUpForm } from '@/common/api/types/clueManage'
import { useStore } from '@/store'
import { runOnPage } from '../../tests/runOnPage'
import { createFollowUp, useFollowUpRows } from './followUp'

vi.mock('@/common/api/module/configManage', () => ({ getIntentionLevel: vi.fn(async () => ({ data: [] })) }))

test('the intention levels belong to the region of the store, or to the region in the query if the store is unknown', () => {
  useStore().mutationsStoreList([{ value: 11, label: '华东', children: [{ value: 101, label: '西湖店' }] }])
  const photoCodes = { fileCode: '', formCode: '', typeCode: '' }
  for (const storeId of ['999', '101']) {
    runOnPage(
      () =>
        useFollowUpRows(reactive(createFollowUp() as unknown as LeadFollowUpForm), {
          levelType: 1,
          photoCodes,
        }),
      {
        regionId: '12',
        storeId,
      },
    )
  }
  expect(vi.mocked(getIntentionLevel).mock.calls).toEqual([
    [{ regionId: '12', type: 1 }],
    [{ regionId: '11', type: 1 }],
  ])
})
