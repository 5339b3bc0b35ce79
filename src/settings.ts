// Every setting of a build, with the value that serves the stand-in back end of this repository. A build for
// a real service overrides them in the environment or in a file .env.local: VITE_BASE_URL, VITE_PC_URL, ...
// Nothing secret is committed; what is secret in production comes from the environment alone.

import { version } from '../package.json'

const given = import.meta.env as Record<string, string | undefined>
const origin = location.origin

export const settings = {
  /** Of the resource package, not of the native app around it. */
  version,
  /** The API gateway; every relative request path is appended to it. */
  baseUrl: given.VITE_BASE_URL ?? `${origin}/standin/gateway/`,
  /** The legacy web API. */
  sassV5: given.VITE_SASS_V5 ?? `${origin}/standin/saaswebapi/`,
  videoUrl: given.VITE_VIDEO_URL ?? `${origin}/standin/video/`,
  pcUrl: given.VITE_PC_URL ?? `${origin}/standin/pc/`,
  /** The mobile web site: reports, quotations, agreements, share pages. No closing slash. */
  mobileUrl: given.VITE_MOBILE_URL ?? `${origin}/standin/mobile`,
  /** Shared web pages: car prices, maintenance query, report service. No closing slash. */
  commonUrl: given.VITE_COMMON_URL ?? `${origin}/standin/common`,
  statisticsUrl: given.VITE_STATISTICS_URL ?? `${origin}/standin/statistics/`,
  /** Host of the shipped icons and pictures, with a closing slash. */
  staticUrl: given.VITE_STATIC_URL ?? `${origin}/standin/static/`,
  /** The outside customer-service chat page, with its fixed query. */
  customerServiceUrl:
    given.VITE_CUSTOMER_SERVICE_URL ?? `${origin}/standin/chat/index.html?time=1&e=standin&c=standin`,

  /** The page of the dealers' auction app in each store, by the maker of the phone. */
  auctionAppStores: {
    apple: given.VITE_AUCTION_APP_APPLE_URL ?? `${origin}/standin/pc/store/apple`,
    huawei: given.VITE_AUCTION_APP_HUAWEI_URL ?? `${origin}/standin/pc/store/huawei`,
    vivo: given.VITE_AUCTION_APP_VIVO_URL ?? `${origin}/standin/pc/store/vivo`,
    other: given.VITE_AUCTION_APP_URL ?? `${origin}/standin/pc/store/android`,
  } as Record<string, string>,
  /** What the native side opens and downloads to test the way to the service. */
  networkCheckUrl: given.VITE_NETWORK_CHECK_URL ?? `${origin}/standin/common/network/index.html`,
  speedTestUrl: given.VITE_SPEED_TEST_URL ?? `${origin}/standin/static/speed-test`,

  /** The page that records a car's video. */
  carVideoUploadUrl: given.VITE_CAR_VIDEO_UPLOAD_URL ?? `${origin}/standin/common/carVideo/upload.html`,

  reviewVersion: given.VITE_REVIEW_VERSION !== 'false',
  environment: (given.VITE_ENVIRONMENT ?? 'production') as 'production' | 'development',

  /** Id and secret of this client, joined by a colon: what requests carry while nobody is signed in. */
  clientCredential: given.VITE_CLIENT_CREDENTIAL ?? 'standin:standin',
  /** RSA public key (base64 of its DER form) that encrypts account and password at sign-in. */
  signInPublicKey:
    given.VITE_SIGN_IN_PUBLIC_KEY ??
    'MIGfMA0GCSqGSIb3DQEBAQUAA4GNADCBiQKBgQCop+gbWTQmgqi1Tq1s/8pDLfVuwWgKgkkF7uzky8KU1qpngRMO70Zml9Nkj1w6Ud5RErjO' +
      'TRuqxRvQXxb0d84NCbAlhNPLTnXHp71a+Q0EEcrAGR6NL8zeD0pefHxZedVKWaFTLCb4U5Asc2U0RzHsvpfUgoZMjKvtzHG8N3bdmwIDAQAB',
  /** RSA public key (base64 of its SPKI form) against which a resource package is checked before its install. */
  packagePublicKey: given.VITE_PACKAGE_PUBLIC_KEY ?? '',

  wxPayAppID: given.VITE_WX_PAY_APP_ID ?? 'wx0000000000000000',
  customerServicePhone: given.VITE_CUSTOMER_SERVICE_PHONE ?? '400-000-0000',
  /** Whom to ask about the discount on points. */
  rechargeDiscountPhone: given.VITE_RECHARGE_DISCOUNT_PHONE ?? '400-000-0001',
  /** The outside service that buys cars after an accident. Its address holds a sign-in code. */
  accidentCarBuyoutPhone: given.VITE_ACCIDENT_CAR_BUYOUT_PHONE ?? '400-000-0002',
  accidentCarBuyoutUrl: given.VITE_ACCIDENT_CAR_BUYOUT_URL ?? `${origin}/standin/pc/accidentCars.html`,
  /** Marks a scanned code as the sign-in code of the PC console. */
  pcLoginMarker: given.VITE_PC_LOGIN_MARKER ?? 'pc-console-login',

  ipService: {
    url: given.VITE_IP_URL ?? `${origin}/standin/location/ip/`,
    oid: given.VITE_IP_OID ?? '1',
    mid: given.VITE_IP_MID ?? '1',
    token: given.VITE_IP_TOKEN ?? '00000000000000000000000000000000',
    provider: given.VITE_IP_PROVIDER ?? 'standin',
  },
}
