import { add, ownHeader, refresh, screen, screensOf, search, wide, word } from './notation'

export default screensOf(
  'manageShareStock',
  screen('shareStockList/shareStockList', '共享库存', refresh, wide(add, '50px'), wide(search, '20px')),
  screen('shareStockDetail/shareStockDetail', '车辆详情'),
  screen('shareStockSearch/shareStockSearch', '共享库存搜索', ownHeader),
  screen('shareStockFilter/shareStockFilter', '筛选', word('确定')),
  screen('shareStockList/shareStockListShare', '分享多车', refresh),
)
