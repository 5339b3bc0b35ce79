import type { Samples } from '.'

export default {
  'commonCarParameter/commonCarParameter': { query: { modelid: 106220, isPerm: 1 } },
  'commonChooseStore/commonChooseStoreMultiple': { gives: { acceptDataStoreList: [] } },
  'commonFilterList/commonFilterList': { query: { listId: 1, typeCode: 'stock_manage' } },
  'commonSelectBrand/commonSelectSeries': { query: { brandId: 1 } },
  'commonSelectBrand/commonSelectYear': { query: { brandId: 1, seriesId: 101 } },
  'commonSelectBrand/commonSelectModel': { query: { brandId: 1, seriesId: 101, year: 2024 } },
} satisfies Samples
