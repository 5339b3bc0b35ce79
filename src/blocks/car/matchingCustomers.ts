import { getMatchCustomerList } from '@/common/api/module/clueManage'
import type { Id } from '@/common/api/types/common'
import ComponentCardCustomer from '@/components/cards/component-card-customer.vue'
import { whenUserLoaded } from '@/store'
import { setIdFrom, pageSize, toListPage } from '../list/pagedList'
import type { RecordTab } from '../record/recordTabs'

/** The customers of the user's store who look for a car of that brand, as a tab of the car. */
export const createMatchingCustomersTab = (brandId: () => Id | undefined): RecordTab => ({
  text: '匹配客户',
  title: '匹配客户列表',
  component: ComponentCardCustomer,
  load: pageNum =>
    whenUserLoaded(({ storeId }) => getMatchCustomerList({ brandId: brandId(), storeId, pageNum, pageSize }))
      .then(toListPage)
      .then(setIdFrom('saleLeadId')),
})
