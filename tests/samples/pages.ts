import type { Samples } from '.'

export default {
  'center/certificateExample/certificateExample': { query: { type: 1 } },
  'center/staffAddEdit/staffAddEdit': { query: { id: 2 } },
  'center/staffDetail/staffDetail': { query: { id: 2 } },
  'center/staffEditPassword/staffEditPassword': { query: { id: 2 } },
  'center/staffEditRole/staffEditRole': { query: { id: 2 } },
  'center/staffEditStore/staffEditStore': { query: { id: 2 } },
  'center/staffSelectRegion/staffSelectRegion': { query: { regionList: '11' } },
  'center/storeAddEdit/storeAddEdit': { query: { id: 101 } },
  'center/storeDetail/storeDetail': { query: { id: 101 } },
  'center/storeManageRegionAddEdit/storeManageRegionAddEdit': { query: { id: 11 } },
  'center/loginInfo/loginInfoDetail': { query: { info: { deviceUuid: 'device-0' } } },
  'home/scanCode/scanCodeLogin': { query: { code: 'code' } },
  'login/forgetPasswordCode': { query: { phone: '13805710002' } },
  'login/forgetPasswordSet': { query: { phone: '13805710002', code: '1234' } },
  'login/registerAuthentication': { query: { token: 'token', phoneNumber: '13912345678' } },
  'operateData/rankingListAll': { query: { type: 'sale' } },
  'operateData/myShareBusinessList': { query: { shareId: 8 } },
  'operateData/myShareRankSharePanel': { query: { beginDate: '2026-06-01', endDate: '2026-06-07' } },
  'myBusinessCard/myBusinessCardQRCode': {
    gives: { acceptDataFromOpenerPage: { id: 1, qrcodePic: '/standin/picture/二维码.png' } },
  },
  'home/scanCode/scanResult': { query: { code: '扫到的文字' } },
  'message/messageList': { query: { pushMessageClass: 1, title: '车辆消息' } },
  'myPayment/paymentDetail/paymentDetail': {
    gives: {
      payParam: { payType: 'cx', orderno: 'FW1', servicePrice: '30', vin: 'LFV2A21K', brandName: '奥迪' },
    },
  },
  'webview/webviewContract1': { query: { contractType: 1, businessId: 2, account: '13800138000' } },
  'webview/webviewContract2': { query: { contractNumber: 'HT1' } },
  'webview/webviewContract3': { query: { contractNumber: 'HT1', url: 'http://127.0.0.1:1/' } },
  'webview/webviewContract4': { query: { url: 'http://127.0.0.1:1/' } },
  'webview/webview': { query: { url: 'http://127.0.0.1:1/' } },
  'webview/webviewUrlNoNavigation': { query: { url: 'http://127.0.0.1:1/' } },
} satisfies Samples
