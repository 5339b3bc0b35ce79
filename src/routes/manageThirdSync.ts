import { splitLine, bottomPanel, pullDownRefresh, screen, createRoutes, textButton } from './routeBuilders'

export default createRoutes(
  'manageThirdSync',
  screen('manageThirdSyncList/manageThirdSyncList', '第三方同步管理', pullDownRefresh),
  screen('manageThirdSyncDetail/manageThirdSyncDetail', '车辆详情', pullDownRefresh, splitLine),
  screen(
    'manageThirdSyncPutOn/manageThirdSyncPutOn',
    '第三方上架',
    splitLine,
    textButton('同步', { width: '50px' }),
  ),
  screen('manageThirdSyncPlatform/manageThirdSyncPlatform', '同步平台选择', bottomPanel),
)
