import type { Samples } from '.'

export default {
  'manageThirdSyncDetail/manageThirdSyncDetail': { query: { id: 5 } },
  'manageThirdSyncPutOn/manageThirdSyncPutOn': { query: { id: 5 } },
  'manageThirdSyncPlatform/manageThirdSyncPlatform': { query: { id: 5, type: 'on' } },
} satisfies Samples
