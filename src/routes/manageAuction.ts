import {
  blueBar,
  buttons,
  listSelector,
  opens,
  ownHeader,
  refresh,
  screen,
  screensOf,
  search,
  titleLeft,
  transparentWindow,
  whiteText,
  wide,
} from './notation'

export default screensOf(
  'manageAuction',
  screen(
    'auctionManage/auctionManage',
    '竞拍管理',
    refresh,
    blueBar,
    whiteText,
    titleLeft,
    buttons(wide(search, '50px')),
  ),
  screen('auctionSearch/auctionSearch', '竞拍搜索', ownHeader),
  screen('auctionList/auctionList', '', refresh, buttons(listSelector, wide(search, '50px'))),
  screen('auctionDetail/auctionDetail', '竞拍详情', refresh, blueBar, whiteText),
  screen('auctionRecordDetail/auctionRecordDetail', '出价详情', refresh),
  screen('auctionHandle/auctionHandle', '夜场一口价', ownHeader, transparentWindow, opens('none')),
  screen('auctionOther/auctionService', '拍卖服务'),
)
