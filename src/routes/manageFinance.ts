import {
  blueBar,
  buttons,
  line,
  listSelector,
  ownHeader,
  refresh,
  screen,
  screensOf,
  search,
  titleLeft,
  whiteText,
  wide,
} from './notation'

export default screensOf(
  'manageFinance',
  screen(
    'financeManage/financeManage',
    '财务管理',
    refresh,
    blueBar,
    whiteText,
    titleLeft,
    buttons(wide(search, '50px')),
  ),
  screen('financeList/financePurchasePaymentList', '', refresh, buttons(listSelector, wide(search, '50px'))),
  screen('financeList/financeSalesCollectionList', '', refresh, buttons(listSelector, wide(search, '50px'))),
  screen('financeDetail/financePurchasePaymentDetail', '', refresh, blueBar, whiteText),
  screen('financeDetail/financeSalesCollectionDetail', '', refresh, blueBar, whiteText),
  screen('financeSearch/financeSearch', '财务搜索', ownHeader),
  screen('financeEntry/financeEntry', '费用录入', refresh, buttons(wide(search, '50px'))),
  screen('financeEntry/financeEntryDetail', '费用明细', refresh, line),
)
