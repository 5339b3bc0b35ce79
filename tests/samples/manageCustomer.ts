import type { Samples } from '.'

export default {
  'customerList/customerList': { query: { listId: 3008, typeCode: 'all_customer', title: '新增客户' } },
  'customerDetail/customerDetail': { query: { id: 3 } },
  'customerAdd/customerAdd': { query: { id: 3 } },
  'customerTag/customerTag': { query: { id: 3 } },
  'customerTag/customerTagAdd': { query: { id: 3 } },
} satisfies Samples
