import type { Samples } from '.'

export default {
  'assessAdd/assessAdd': { query: { id: 3 } },
  'assessCarDetail/assessCarDetail': { query: { id: 3 } },
  'assessList/assessList': { query: { status: 200, typeCode: 'ticket' } },
} satisfies Samples
