import { settings } from '@/settings'

const { commonUrl, mobileUrl, pcUrl, customerServiceUrl } = settings

/** Addresses of the service's web pages. */
export const baseUrl = {
  customerServiceUrl,
  /** Valuation assistant. */
  carPriceUrl: `${commonUrl}/chejia/index.html`,
  carPriceResultUrl: `${commonUrl}/chejia/carpricedetail.html`,
  /** Maintenance and claims query. */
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
