import {
  blueBar,
  hub,
  line,
  listSelector,
  ownHeader,
  refresh,
  screen,
  screensOf,
  wideSearch,
} from './notation'

export default screensOf(
  'manageFinance',
  screen('financeManage/financeManage', '财务管理', hub, wideSearch),
  screen('financeList/financePurchasePaymentList', '', refresh, listSelector, wideSearch),
  screen('financeList/financeSalesCollectionList', '', refresh, listSelector, wideSearch),
  screen('financeDetail/financePurchasePaymentDetail', '', refresh, blueBar),
  screen('financeDetail/financeSalesCollectionDetail', '', refresh, blueBar),
  screen('financeSearch/financeSearch', '财务搜索', ownHeader),
  screen('financeEntry/financeEntry', '费用录入', refresh, wideSearch),
  screen('financeEntry/financeEntryDetail', '费用明细', refresh, line),
)
