import {
  addButton,
  customHeader,
  pullDownRefresh,
  screen,
  createRoutes,
  searchButton,
  withButtonWidth,
  textButton,
} from './routeBuilders'

export default createRoutes(
  'manageShareStock',
  screen(
    'shareStockList/shareStockList',
    '共享库存',
    pullDownRefresh,
    withButtonWidth(addButton, '50px'),
    withButtonWidth(searchButton, '20px'),
  ),
  screen('shareStockDetail/shareStockDetail', '车辆详情'),
  screen('shareStockSearch/shareStockSearch', '共享库存搜索', customHeader),
  screen('shareStockFilter/shareStockFilter', '筛选', textButton('确定')),
  screen('shareStockList/shareStockListShare', '分享多车', pullDownRefresh),
)
