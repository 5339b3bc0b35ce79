import type { Id } from '@/common/api/types/common'
import { host, hostInfo } from '@/host'
import { openScreen, toast } from '@/runtime'
import { settings } from '@/settings'
import { baseUrl, useStore, useUserInfoStore } from '@/store'
import { getThumbnailUrl } from './imageUrls'

declare module '@/runtime' {
  interface OpenerData {
    'manageWorkOrder/assessQuotation/assessQuotationDetail': {
      id: Id
      type: Id
      img: string
      summary: string
      url: string
    }
    /** Addresses, or records that hold one as `url` or `imgUrl`. */
    'manageCommon/commonImgPreview/commonImgPreview': { urls: unknown[]; title?: string; index: number }
  }
}

/** What a page of the report service is told about a car. */
export interface ReportQuery {
  vin?: string
  /** The photo of the driving licence. */
  drivingImg?: string
  remark?: string
  price?: number | string
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  /** The record that the question is about: 1 a car, 0 a valuation work order. */
  sourceId?: Id
  sourceType?: number
  /** The query that found a major accident. */
  orderNo?: string
}

/** The pages of the report service, by their numbers. */
const reportPages = [
  'zhsearchsingle',
  'wbsearchsingle',
  'cxsearchsingle',
  'sgsearchsingle',
  'cxwysearchsingle',
  'lscjsearchsingle',
  'cxdjsearchsingle',
  'platetemplatesingle',
  'valetdrivingsingle',
  'accreditationlistsingle',
  'majorccidentseach',
]

/** The pages expect every key, so that what is absent stays as an empty value. */
function withQuery(page: string, query: Record<string, unknown>): string {
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${queryValue(value)}`)
  return `${page}?${pairs.join('&')}`
}

/** Addresses, dates and lists stay legible: a query allows their marks. */
const queryValue = (value: unknown) =>
  encodeURIComponent(String(value ?? '')).replace(/%(2C|2F|3A)/g, decodeURIComponent)

/** The account that pays for reports. Paying by points takes the user's own right to it, whatever his roles. */
export function getReportPaymentParams() {
  const { deductMethod, perms } = useUserInfoStore().userInfo
  const right = 'common:point:query'
  return { deductMethod: deductMethod ?? '', authCode: perms?.includes(right) ? right : '' }
}

/** All that the user sees: whose packages pay where no single store does. */
export function getAllStoreIds() {
  const { areaStoreList } = useStore()
  const ids = (nodes: typeof areaStoreList) =>
    nodes.map(({ value }) => value).filter(value => !!value) as Id[]
  return {
    regionId: ids(areaStoreList),
    subId: ids(areaStoreList.flatMap(({ children }) => children ?? [])),
  }
}

/** Where a report is asked for: the record, and its region and store or else the user's. */
function source(query: ReportQuery) {
  const { userInfo } = useUserInfoStore()
  return {
    sourceId: query.sourceId,
    sourceType: query.sourceType ?? 2,
    regionId: query.regionId || userInfo.regionId,
    regionName: query.regionName || userInfo.regionName,
    subId: query.storeId || userInfo.storeId,
    subName: query.storeName || userInfo.storeName,
    ...getReportPaymentParams(),
  }
}

/** Opens the report service in the native app's own view. */
export function goToMiddleDeskService({ type, query }: { type: number; query: ReportQuery }): void {
  const { appConfigInfo, wxPayAppID } = useStore()
  const { merchantId, nickname } = useUserInfoStore().userInfo
  const service = `${settings.commonUrl}/middledeskservice/#/`
  const page = reportPages[type]
  const url = withQuery(service + page, {
    device: 'ios',
    source: 'erp',
    memberId: merchantId,
    vin: query.vin,
    groupId: appConfigInfo.groupId,
    remark: query.remark,
    drivingImg: query.drivingImg,
    price: query.price || 0,
    nickName: nickname,
    ...source(query),
    ...(query.orderNo && { orderNo: query.orderNo }),
  })
  const param = {
    ...getAllStoreIds(),
    ...getReportPaymentParams(),
    wxAppId: wxPayAppID,
    wxPayAppId: wxPayAppID,
    supportWeiChatPay: 1,
  }
  void host.toMiddleService({ url: page ? url : service, param })
}

/** The maintenance query, as a page of its own. */
export async function goToWb(query: ReportQuery & { tabindex?: number }): Promise<void> {
  const url = withQuery(baseUrl.drivloWBUrl, {
    device: 'ios',
    source: 'erp',
    memberid: useUserInfoStore().userInfo.merchantId,
    vin: query.vin,
    groupid: useStore().appConfigInfo.groupId,
    remark: query.remark,
    tabindex: query.tabindex || 0,
    drivingImg: query.drivingImg,
    price: query.price || 0,
    ...source(query),
  })
  const page = await openScreen('/pages/webview/webviewUrlNoNavigation', { url })
  page.emit('storeIdFromOpen', { storeId: query.storeId })
}

const priceFields = [
  'brandId',
  'seriesId',
  'modelId',
  'plateFirstDate',
  'provinceId',
  'provinceName',
  'areaId',
  'areaName',
  'runMiles',
  'curProvince',
  'curCity',
] as const

/** The guide price of a car; false when its model is not known. */
export function goToCarPriceDetail(
  car: Partial<Record<(typeof priceFields)[number], Id | null>>,
): false | void {
  if (!car.modelId) {
    toast('车辆只有在确定了品牌车型后，才可查看指导价')
    return false
  }
  const fields = priceFields.map(name => [name, car[name]])
  const { groupId } = useStore().appConfigInfo
  const url = withQuery(baseUrl.carPriceResultUrl, { ...Object.fromEntries(fields), groupId })
  void openScreen('/pages/webview/webview', { url })
}

/** The valuation assistant. */
export function goToCarPrice({ userid }: { userid?: Id }): void {
  const query = {
    from: 'singlemessage',
    isappinstalled: 0,
    device: hostInfo.platform,
    groupid: useStore().appConfigInfo.groupId,
    userid,
    remark: '',
  }
  void openScreen('/pages/webview/webview', { url: withQuery(baseUrl.carPriceUrl, query) })
}

/** The inspection report of a car ("vehicle") or a work order ("ticket"), at one of its areas if given. */
export function goToTicketDetection({ id, type, areaid }: { id: Id; type: string; areaid?: Id }): void {
  const url = withQuery(baseUrl.carDetectionUrl, { id, type, areaid })
  void openScreen('/manageCommon/commonCarDetection/commonCarDetectionReport', { url, id, type })
}

export async function goToQuotation(quotation: {
  id: Id
  type: Id
  img?: string
  summary?: string
}): Promise<void> {
  const { id, type, img, summary = '' } = quotation
  const page = await openScreen('/manageWorkOrder/assessQuotation/assessQuotationDetail')
  page.emit('acceptDataFromOpenerPage', {
    id,
    type,
    img: img ? getThumbnailUrl(img, 320, 240, 100) : '',
    summary,
    url: withQuery(baseUrl.carOfferPriceUrl, { id, type }),
  })
}

export async function goToImgPreview(pictures: {
  urls: unknown[]
  title?: string
  index?: number
}): Promise<void> {
  const page = await openScreen('/manageCommon/commonImgPreview/commonImgPreview')
  page.emit('acceptDataFromOpenerPage', { index: 0, ...pictures })
}
