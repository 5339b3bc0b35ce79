import type { MenuEntry } from '@/blocks/listView'

/** What the add button of the customers' home and lists offers. */
export const addCustomerMenu: MenuEntry[] = [
  { text: '新增客户', icon: 'app-icon/customer/003.png', url: '/manageCustomer/customerAdd/customerAdd' },
]
