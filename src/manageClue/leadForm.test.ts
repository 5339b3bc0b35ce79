import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import type { PurchaseLeadForm } from '@/common/api/types/clueManage'
import { IntentionLevelType } from '@/common/api/types/configManage'
import { CustomerType } from '@/common/api/types/customerManage'
import { useUserInfoStore } from '@/store'
import { runOnPage } from '../../tests/runOnPage'
import { createLead, useLeadForm } from './leadForm'

vi.mock('@/common/api/module/configManage', () => ({ getIntentionLevel: async () => ({ data: [] }) }))

const leadKind = {
  levelType: IntentionLevelType.saleLead,
  followerPermission: 'sale_lead:followup',
  followerField: 'followerName',
} as const

test.each([
  ['sale_lead:followup', { followerId: 2, followerName: '周婷' }],
  ['sale_lead:add', { followerId: '', followerName: '' }],
])('a user with the permission %s creates a lead with the follower %o', (permission, follower) => {
  useUserInfoStore().userInfo = { id: 2, nickname: '周婷', roles: ['SALES'], perms: [permission] }
  expect(runOnPage(() => createLead(leadKind)).result).toMatchObject(follower)
})

test('a lead is saved for the owner of the current phone number, and company data are only saved for a company', () => {
  const customerInfo = {
    id: 8,
    typeCode: CustomerType.person,
    companyName: '远大汽车',
    socialCreditCode: '91',
  }
  const lead = reactive({ customerId: 7, customerInfo } as PurchaseLeadForm)
  const { prepareForSave } = runOnPage(() => useLeadForm(lead, leadKind)).result
  expect(prepareForSave(lead)).toMatchObject({
    customerId: 8,
    customerInfo: { companyName: '', socialCreditCode: '' },
  })

  lead.customerInfo.typeCode = CustomerType.company
  expect(prepareForSave(lead)).toMatchObject({
    customerInfo: { companyName: '远大汽车', socialCreditCode: '91' },
  })
})
