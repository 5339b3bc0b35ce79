import { settings } from '@/settings'

const { commonUrl, mobileUrl, pcUrl, customerServiceUrl } = settings

/** URLs of the server's web pages that the app opens. */
export const baseUrl = {
  customerServiceUrl,
  /** 估价助手: estimates the price of a car. */
  carPriceUrl: `${commonUrl}/chejia/index.html`,
  carPriceResultUrl: `${commonUrl}/chejia/carpricedetail.html`,
  /** 维保 (maintenance) reports. */
  drivloWBUrl: `${commonUrl}/4sstoremaintenance/index.html`,
  carDetectionUrl: `${mobileUrl}/#/assessmentreport`,
  carOfferPriceUrl: `${mobileUrl}/#/quotation`,
  douYinUrl: `${mobileUrl}/#/douyinminiappintroduce`,
  wechatVideo: `${mobileUrl}/#/videowechatminiappintroduce`,
  kuaiShouUrl: `${mobileUrl}/#/kuaishouminiappintroduce`,
  qyWechatUrl: `${mobileUrl}/#/workweChatminiappintroduce`,
  userAgreementUrl: `${mobileUrl}/#/agreement`,
  privacyClauseUrl: `${mobileUrl}/#/privacy`,
  pcUrl,
}
