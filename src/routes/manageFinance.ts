import {
  blueBar,
  moduleHome,
  splitLine,
  listSelector,
  customHeader,
  pullDownRefresh,
  screen,
  createRoutes,
  wideSearchButton,
} from './routeBuilders'

export default createRoutes(
  'manageFinance',
  screen('financeManage/financeManage', '财务管理', moduleHome, wideSearchButton),
  screen('financeList/financePurchasePaymentList', '', pullDownRefresh, listSelector, wideSearchButton),
  screen('financeList/financeSalesCollectionList', '', pullDownRefresh, listSelector, wideSearchButton),
  screen('financeDetail/financePurchasePaymentDetail', '', pullDownRefresh, blueBar),
  screen('financeDetail/financeSalesCollectionDetail', '', pullDownRefresh, blueBar),
  screen('financeSearch/financeSearch', '财务搜索', customHeader),
  screen('financeEntry/financeEntry', '费用录入', pullDownRefresh, wideSearchButton),
  screen('financeEntry/financeEntryDetail', '费用明细', pullDownRefresh, splitLine),
)
