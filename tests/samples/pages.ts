import type { Samples } from '.'

export default {
  'center/certificateExample/certificateExample': { query: { type: 1 } },
  'center/loginInfo/loginInfoDetail': { query: { info: { deviceUuid: 'device-0' } } },
  'home/scanCode/scanCodeLogin': { query: { code: 'code' } },
  'login/forgetPasswordCode': { query: { phone: '13805710002' } },
  'login/forgetPasswordSet': { query: { phone: '13805710002', code: '1234' } },
  'login/registerAuthentication': { query: { token: 'token', phoneNumber: '13912345678' } },
  'home/scanCode/scanResult': { query: { code: '扫到的文字' } },
  'message/messageList': { query: { pushMessageClass: 1, title: '车辆消息' } },
  'webview/webviewContract1': { query: { contractType: 1, businessId: 2, account: '13800138000' } },
  'webview/webviewContract2': { query: { contractNumber: 'HT1' } },
  'webview/webviewContract3': { query: { contractNumber: 'HT1', url: 'http://127.0.0.1:1/' } },
  'webview/webviewContract4': { query: { url: 'http://127.0.0.1:1/' } },
  'webview/webview': { query: { url: 'http://127.0.0.1:1/' } },
  'webview/webviewUrlNoNavigation': { query: { url: 'http://127.0.0.1:1/' } },
} satisfies Samples
