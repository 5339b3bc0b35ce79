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
    /** `urls` contains URLs, or records with a URL in the field `url` or `imgUrl`. */
    'manageCommon/commonImgPreview/commonImgPreview': { urls: unknown[]; title?: string; index: number }
  }
}

/** The kind of record for which a report is requested. */
const ReportSource = { ticket: 0, car: 1, none: 2 } as const

/** What a page of the report server needs to know about a car. All fields are optional. */
export interface ReportQuery {
  vin?: string
  /** URL of the photo of the vehicle license. */
  drivingImg?: string
  remark?: string
  price?: number | string
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  /** Id of the car or ticket for which the report is requested. */
  sourceId?: Id
  /** One of the codes in `ReportSource`. */
  sourceType?: number
  /** Number of the search that has found a major accident. */
  orderNo?: string
}

/** The pages of the report server. `goToMiddleDeskService` and the tools of the home screen refer to them by index. */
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

/** Appends a query to a URL. Missing values are sent as empty ones, because the pages expect all parameters. */
function appendQuery(url: string, query: Record<string, unknown>): string {
  const parameters = Object.entries(query).map(([name, value]) => `${name}=${encodeQueryValue(value)}`)
  return `${url}?${parameters.join('&')}`
}

/** Encodes a value for a query, except ",", "/" and ":". A query may contain them, and URLs and dates stay readable. */
const encodeQueryValue = (value: unknown) =>
  encodeURIComponent(String(value ?? '')).replace(/%(2C|2F|3A)/g, decodeURIComponent)

/**
 * Returns how the user pays for reports. `authCode` is empty if they aren't allowed to pay with points. Doesn't use
 * `isHaveAuthority`, because it returns true for administrators, who need this permission like all others.
 */
export function getReportPaymentParams() {
  const { deductMethod, perms } = useUserInfoStore().userInfo
  const pointsPermission = 'common:point:query'
  return {
    deductMethod: deductMethod ?? '',
    authCode: perms?.includes(pointsPermission) ? pointsPermission : '',
  }
}

/**
 * Returns the ids of all regions and stores that the user may see. Their prepaid report packages pay for a report if
 * no single store does.
 */
export function getAllStoreIds() {
  const { areaStoreList } = useStore()
  const getIds = (nodes: typeof areaStoreList) =>
    nodes.map(({ value }) => value).filter(value => !!value) as Id[]
  return {
    regionId: getIds(areaStoreList),
    subId: getIds(areaStoreList.flatMap(({ children }) => children ?? [])),
  }
}

/**
 * Returns the query parameters that describe for which record, region and store a report is. Uses the user's own
 * region and store if the query contains none.
 */
function getSourceParams(query: ReportQuery) {
  const { userInfo } = useUserInfoStore()
  return {
    sourceId: query.sourceId,
    sourceType: query.sourceType ?? ReportSource.none,
    regionId: query.regionId || userInfo.regionId,
    regionName: query.regionName || userInfo.regionName,
    // The report server calls a store "sub".
    subId: query.storeId || userInfo.storeId,
    subName: query.storeName || userInfo.storeName,
    ...getReportPaymentParams(),
  }
}

/** Opens a page of the report server in the native app. `type` is the index of the page in `reportPages`. */
export function goToMiddleDeskService({ type, query }: { type: number; query: ReportQuery }): void {
  const { wxPayAppID } = useStore()
  const paymentOptions = {
    ...getAllStoreIds(),
    ...getReportPaymentParams(),
    // The native app expects the same id in both fields.
    wxAppId: wxPayAppID,
    wxPayAppId: wxPayAppID,
    supportWeiChatPay: 1,
  }
  void host.toMiddleService({ url: createReportUrl(type, query), param: paymentOptions })
}

/**
 * Returns the URL of a page of the report server. `pageIndex` is its index in `reportPages`. For an unknown index,
 * returns the URL of the server's start page.
 */
function createReportUrl(pageIndex: number, query: ReportQuery): string {
  const startPage = `${settings.commonUrl}/middledeskservice/#/`
  const page = reportPages[pageIndex]
  if (!page) return startPage
  const { merchantId, nickname } = useUserInfoStore().userInfo
  const parameters: Record<string, unknown> = {
    device: 'ios',
    source: 'erp',
    memberId: merchantId,
    vin: query.vin,
    groupId: useStore().appConfigInfo.groupId,
    remark: query.remark,
    drivingImg: query.drivingImg,
    price: query.price || 0,
    nickName: nickname,
    ...getSourceParams(query),
  }
  if (query.orderNo) parameters.orderNo = query.orderNo
  return appendQuery(startPage + page, parameters)
}

/** Opens the web page for 维保 (maintenance) reports. `tabindex` selects a tab of the page. */
export async function goToWb(query: ReportQuery & { tabindex?: number }): Promise<void> {
  const url = appendQuery(baseUrl.drivloWBUrl, {
    device: 'ios',
    source: 'erp',
    memberid: useUserInfoStore().userInfo.merchantId,
    vin: query.vin,
    groupid: useStore().appConfigInfo.groupId,
    remark: query.remark,
    tabindex: query.tabindex || 0,
    drivingImg: query.drivingImg,
    price: query.price || 0,
    ...getSourceParams(query),
  })
  const page = await openScreen('/pages/webview/webviewUrlNoNavigation', { url })
  page.emit('storeIdFromOpen', { storeId: query.storeId })
}

/** The fields of a car that its guide price depends on. */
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

/** Opens the guide price (指导价) of a car. If the car model is unknown, shows a message and returns false. */
export function goToCarPriceDetail(
  car: Partial<Record<(typeof priceFields)[number], Id | null>>,
): false | void {
  if (!car.modelId) {
    toast('车辆只有在确定了品牌车型后，才可查看指导价')
    return false
  }
  const fields = priceFields.map(name => [name, car[name]])
  const { groupId } = useStore().appConfigInfo
  const url = appendQuery(baseUrl.carPriceResultUrl, { ...Object.fromEntries(fields), groupId })
  void openScreen('/pages/webview/webview', { url })
}

/** Opens the web page "估价助手", which estimates the price of a car. */
export function goToCarPrice({ userid }: { userid?: Id }): void {
  const query = {
    from: 'singlemessage',
    isappinstalled: 0,
    device: hostInfo.platform,
    groupid: useStore().appConfigInfo.groupId,
    userid,
    remark: '',
  }
  void openScreen('/pages/webview/webview', { url: appendQuery(baseUrl.carPriceUrl, query) })
}

/** Opens the inspection report of a car (`type` "vehicle") or ticket ("ticket"). `areaid` selects a part of the report. */
export function goToTicketDetection({ id, type, areaid }: { id: Id; type: string; areaid?: Id }): void {
  const url = appendQuery(baseUrl.carDetectionUrl, { id, type, areaid })
  void openScreen('/manageCommon/commonCarDetection/commonCarDetectionReport', { url, id, type })
}

/** Opens the quotation of a ticket (`type` "ticket"). `img` and `summary` are used when the user shares it. */
export async function goToQuotation(quotation: {
  id: Id
  type: Id
  img?: string
  summary?: string
}): Promise<void> {
  const { id, type, img, summary = '' } = quotation
  const page = await openScreen('/manageWorkOrder/assessQuotation/assessQuotationDetail')
  // 320 x 240 pixels, with the best quality (100).
  const thumbnailUrl = img ? getThumbnailUrl(img, 320, 240, 100) : ''
  page.emit('acceptDataFromOpenerPage', {
    id,
    type,
    img: thumbnailUrl,
    summary,
    url: appendQuery(baseUrl.carOfferPriceUrl, { id, type }),
  })
}

/** Opens a screen that shows images. `index` is the image that is shown first. */
export async function goToImgPreview(images: {
  urls: unknown[]
  title?: string
  index?: number
}): Promise<void> {
  const page = await openScreen('/manageCommon/commonImgPreview/commonImgPreview')
  page.emit('acceptDataFromOpenerPage', { index: 0, ...images })
}
