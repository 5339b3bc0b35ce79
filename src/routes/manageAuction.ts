import {
  blueBar,
  hub,
  listSelector,
  opens,
  ownHeader,
  panel,
  refresh,
  screen,
  screensOf,
  wideSearch,
} from './notation'

export default screensOf(
  'manageAuction',
  screen('auctionManage/auctionManage', '竞拍管理', hub, wideSearch),
  screen('auctionSearch/auctionSearch', '竞拍搜索', ownHeader),
  screen('auctionList/auctionList', '', refresh, listSelector, wideSearch),
  screen('auctionDetail/auctionDetail', '竞拍详情', refresh, blueBar),
  screen('auctionRecordDetail/auctionRecordDetail', '出价详情', refresh),
  screen('auctionHandle/auctionHandle', '夜场一口价', panel, opens('none')),
  screen('auctionOther/auctionService', '拍卖服务'),
)
