import { getMatchCustomerList } from '@/common/api/module/clueManage'
import type { Id } from '@/common/api/types/common'
import ComponentCardCustomer from '@/components/cards/component-card-customer.vue'
import { whenUserLoaded } from '@/store'
import { setIdFrom, pageSize, toListPage } from '../list/pagedList'
import type { RecordTab } from '../record/recordTabs'

/** Creates a tab for the screen of a car. It lists the customers of the user's store who want a car of this brand. */
export const createMatchingCustomersTab = (getBrandId: () => Id | undefined): RecordTab => ({
  text: '匹配客户',
  title: '匹配客户列表',
  component: ComponentCardCustomer,
  load: pageNum =>
    whenUserLoaded(({ storeId }) =>
      getMatchCustomerList({ brandId: getBrandId(), storeId, pageNum, pageSize }),
    )
      .then(toListPage)
      .then(setIdFrom('saleLeadId')),
})
