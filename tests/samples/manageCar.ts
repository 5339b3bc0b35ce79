import type { Samples } from '.'

export default {
  'carAdd/carAdd': { query: { id: 5 } },
  'carAdd/carAddMore': { query: { id: 5 } },
  'carCaseHandle/carCaseHandleDetail': { query: { id: 9 } },
  'carDetail/carDetail': { query: { id: 5 } },
  'carList/carList': { query: { status: 1, typeCode: 'stock_manage' } },
} satisfies Samples
