import {
  blueBar,
  moduleHome,
  listSelector,
  openAnimation,
  customHeader,
  bottomPanel,
  pullDownRefresh,
  screen,
  createRoutes,
  wideSearchButton,
} from './routeBuilders'

export default createRoutes(
  'manageAuction',
  screen('auctionManage/auctionManage', '竞拍管理', moduleHome, wideSearchButton),
  screen('auctionSearch/auctionSearch', '竞拍搜索', customHeader),
  screen('auctionList/auctionList', '', pullDownRefresh, listSelector, wideSearchButton),
  screen('auctionDetail/auctionDetail', '竞拍详情', pullDownRefresh, blueBar),
  screen('auctionRecordDetail/auctionRecordDetail', '出价详情', pullDownRefresh),
  screen('auctionHandle/auctionHandle', '夜场一口价', bottomPanel, openAnimation('none')),
  screen('auctionOther/auctionService', '拍卖服务'),
)
