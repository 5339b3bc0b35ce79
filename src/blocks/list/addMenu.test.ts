import { expect, test } from 'vitest'
import { useUserInfoStore } from '@/store'
import { getAddMenu } from './addMenu'

test('the add menu only contains the forms that the user has permission for', () => {
  useUserInfoStore().userInfo = { roles: ['SALES'], perms: ['sale_lead:add'] }
  const menu = getAddMenu('purchase_lead:add', 'sale_lead:add')
  expect(menu).toMatchObject([{ text: '新增销售线索', url: '/manageClue/clueSaleAdd/clueSaleAdd' }])
})
