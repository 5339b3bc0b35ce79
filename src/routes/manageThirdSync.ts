import { line, panel, refresh, screen, screensOf, word } from './notation'

export default screensOf(
  'manageThirdSync',
  screen('manageThirdSyncList/manageThirdSyncList', '第三方同步管理', refresh),
  screen('manageThirdSyncDetail/manageThirdSyncDetail', '车辆详情', refresh, line),
  screen('manageThirdSyncPutOn/manageThirdSyncPutOn', '第三方上架', line, word('同步', { width: '50px' })),
  screen('manageThirdSyncPlatform/manageThirdSyncPlatform', '同步平台选择', panel),
)
