import type { Area, AreaWithCodes, CodeOf, FormNumber, Id, PageQuery, TreeNode } from './common'

/** Whether a staff member, region, store or finance product can be used. */
export const EnabledStatus = { disabled: 0, enabled: 1 } as const
export type EnabledStatus = CodeOf<typeof EnabledStatus>

/** The signed-in user. The app stores the complete record, including the fields that aren't listed here. */
export interface UserInfo {
  id?: number | string
  username?: string
  nickname?: string
  mobile?: string
  avatar?: string
  positionName?: string
  /** Users with the role "ROOT" or "PT_ADMIN" have all permissions. */
  roles?: string[]
  perms?: string[]
  tenantId?: number | string
  /** The institution that the user has switched to. */
  currSwitchTenantId?: number | string
  canSwitchTenant?: boolean | number
  switchTenantUserId?: number | string
  merchantId?: number | string
  deductMethod?: number | string | null
  groupId?: number | string
  groupName?: string
  regionId?: number | string
  regionName?: string
  storeId?: number | string
  storeName?: string
  /** The native app registers this name for push messages. */
  voIp?: string
  brandLogoUrl?: string
  isFirstLogin?: boolean | number
}

// Users of the app

/** A staff member who can be made responsible for a lead or ticket. */
export interface FollowerCandidate {
  userId: Id
  nickname: string
  /** Number of leads or tickets that this staff member already follows up. */
  followupNum: number
  storeName: string
}

export interface BusinessCard {
  id: Id
  avatar?: string
  nickname?: string
  mobile?: string
  businessCardPosition?: string
  signature?: string | null
  businessCardStore?: string
  businessCardAddress?: string
  businessCardLongitude?: number | null
  businessCardLatitude?: number | null
  /** QR code with which customers add the staff member on WeChat. */
  qrcodePic?: string
  /** QR code with which customers add the staff member on WeCom. */
  enterpriseQrcodePic?: string
  isAdvisor?: number
  storeId?: Id
}

export interface PersonInfo {
  showCertificationLabel?: boolean
  showCertificationApplyBtn?: boolean
  orgCertificationStatus?: CertificationStatus
  orgCertificationStatusName?: string
}

/** Whether an institution is certified. The codes for cars are in `CarCertification`. */
export const CertificationStatus = { rejected: -1, notApplied: 0, inReview: 1, certified: 2 } as const
export type CertificationStatus = CodeOf<typeof CertificationStatus>

export interface LoginRecordForm {
  deviceName: string
  deviceType: string
  deviceUuid: string
  loginCity: string
  loginIp: string
  loginStatus: '已登录' | '已退出'
  loginVersion: string
  osVersion: string
}

export interface UserLoginRecord {
  deviceType: string
  deviceName: string
  deviceUuid: string
  loginTime: string
  loginCity: string
  loginIp: string
  loginVersion: string
}

/** An institution that the user may switch to. */
export interface SwitchableInstitution {
  value: Id
  label: string
  loginTime: string
  checked: boolean
}

// Messages and announcements

export interface MessageClass {
  pushMessageClass: number
  messageClassName: string
  unreadCount: number
  latestMessageDate: string
  latestMessageContent: string
}

export interface MessageDay {
  pushTime: string
  msgList: PushMessage[]
}

export interface PushMessage {
  id: Id
  /** Code of the screen that a tap on the message opens. */
  fb: number
  /** Id of the record that the message is about. */
  pid: Id
  isRead: 0 | 1
  title?: string
  shortMessage?: string
  longMessage?: string
  operator?: string
  vehicleImgUrl?: string
  vehicleName?: string
  customerAvatarUrl?: string
  customerName?: string
  customerPhone?: string
  customerMessage?: string
}

/** The type of an announcement that is an image. Announcements of other types are texts. */
export const NoticeType = { image: 2 } as const

export interface NoticeDetail {
  id: Id
  /** A `NoticeType`, or 1 for a text. */
  type: number
  content?: string
  imgUrl?: string
  /** Path of the screen that a tap on the image opens. */
  goLink?: string
}

/** The phone and the city where the user is. */
export interface DeviceInfo {
  city: string
  ip: string
  deviceName: string
  /** "ios" or "android". */
  deviceType: string
  deviceUuid: string
  /** Version of the app. */
  version: string
}

/** Reports that the user has seen ("notice_view") or tapped ("notice_clicked") an announcement. */
export interface NoticeEvent extends Partial<DeviceInfo> {
  eventType: string
  eventTypeName: string
}

// Home screen

export interface HomeData {
  bannerList?: string[]
}

export interface HomeToDo {
  type: number
  title: string
  date: string
}

export interface HomeNewCar {
  id: Id
  firstImage?: string
  name: string
  year: string | number
  /** Mileage in km. */
  drivenDistance: number
  /** Price in 万. */
  price: number
}

export interface HomeRealTime {
  newBusinessCount: number | null
  todoCount: number
  todoList: HomeToDo[]
  newCarList: HomeNewCar[]
  listId: Id
  zaiKuListId: Id
}

export interface TaskCount {
  /** The user's permissions. They decide which lists the to-do screen shows. */
  perms?: string[]
  purchaseLeadTaskCount?: number
  saleLeadTaskCount?: number
  ticketTaskCount?: number
  auctionTaskCount?: number
  accreditationTaskCount?: number
  approvalTaskCount?: number
  purchaseFinanceTaskCount?: number
  saleFinanceTaskCount?: number
}

export interface IndexMenu {
  /** Whether the user has chosen the tools on the home screen. */
  isSetMenu: boolean
  menuList: { menuCode: string | number | null }[]
}

export interface HomeTool {
  menuCode?: string | number
  menuName: string
  /** Position of the tool on the home screen, as a string. The first one is "0". */
  sort: string
}

/** The latest web package of the app. */
export interface HotUpdate {
  version: string
  appUrl: string
}

// Finance products

export interface FinanceProductQuery extends PageQuery {
  keywords?: string
  /** 1 returns only enabled finance products, an empty string returns all. */
  status: 1 | ''
  storeId?: Id
}

interface FinanceProduct {
  name: string
  isDefault: number
  status: EnabledStatus
  /** The names of all loan periods, such as "12期、24期". */
  periodName?: string
  /** Lowest first payment, such as "30%". */
  minFirstPaymentRatio?: string
  remark?: string
}

export interface FinanceProductRow extends FinanceProduct {
  id: Id
  /** Lowest interest for a whole loan period, such as "7.44%". */
  minPeriodRate?: string
}

export interface FinanceProductForm {
  id?: Id
  name: string
  /** Lowest first payment in percent of the price. */
  minFirstPaymentRatio: FormNumber
  /** Interest in 元 for a loan of 100,000 元 over 12 months. */
  interest12: FormNumber
  /** Interest for the same loan over 24 months. */
  interest24: FormNumber
  /** Interest for the same loan over 36 months. */
  interest36: FormNumber
  isDefault: 0 | 1
  remark: string
}

/** A loan period that a finance product offers. */
export interface FinancePeriod {
  label: string
  /** Length of the period in months. */
  value: number
  /** Monthly interest rate: 0.01 means 1 %. */
  interestRate: number
  monthlyPayment?: FormNumber
}

/** The data from which the app calculates a loan. */
export interface FinanceProductInfo {
  /** Lowest first payment in percent of the price. */
  minFirstPaymentRatio: number
  periodList: FinancePeriod[]
}

export interface FinanceProductDetail extends FinanceProduct {
  periodList: { label: string; monthlyInterestRate: string; annualInterestRate: string }[]
}

/** A purchase of vehicle-history reports. */
export interface ReportOrder {
  /** The kind of reports. `typeName` is its name. */
  type: 1 | 2 | 3
  typeName?: string
  /** Paid amount in 元. */
  payMoney: number
  /** Number of bought reports. */
  count: number
  /** Number of reports that were already used. */
  useCount: number
  createTime?: string
  /** When the remaining reports expire. */
  endTime?: string
  businessTypeName?: string
  storeName?: string
}

// The institution

export interface Registration extends Area {
  name: string
  detailAddress: string
  logoUrl: string
  phoneNumber: string
  /** The token that `registerCheck` has returned. */
  token: string
}

export interface InstitutionForm extends Area {
  id: Id
  name: string
  detailAddress: string
  logoUrl: string
}

export const CertificationStep = { application: 1, decision: 2 } as const

export interface InstitutionDetail {
  name?: string
  logoUrl?: string
  /** Names of province, city and district. */
  location?: string
  detailAddress?: string
  certificationStatusName?: string
  businessLicenseCode?: string
  businessLicenseImgUrl?: string
  corporationName?: string
  corporationIdCardNumber?: string
  /** Photo of the side of the ID card that shows the person's portrait. */
  corporationIdCardFront?: string
  corporationIdCardBack?: string
  certificationStatus: CertificationStatus
  orgCertificationStatus: CertificationStatus
  showCertificationApplyBtn?: boolean
  approvalRecordList?: {
    type: CodeOf<typeof CertificationStep>
    operator: string
    optime: string
    remark?: string
  }[]
}

export interface CertificationApply {
  id: Id
  name: string
  businessLicenseCode: string
  businessLicenseImgUrl: string
  corporationName: string
  corporationIdCardNumber: string
  corporationIdCardFront: string
  corporationIdCardBack: string
}

// Staff, regions and stores

export interface StatusChange {
  id: Id
  status: EnabledStatus
}

export interface StaffRow {
  id: Id
  nickname: string
  mobile: string
  status: EnabledStatus
  storeName: string
}

export interface StaffDetail {
  username?: string
  nickname?: string
  mobile?: string
  status: EnabledStatus
  positionName?: string
  regionName?: string
  email?: string
  tel?: string
  businessCardPosition?: string
  isAdvisor: 0 | 1
  isShareRanking: 0 | 1
  shareRanking: number | null
  regionStoreNames?: string[]
  roleNameList?: string[]
}

export interface StaffForm {
  id?: Id
  username: string
  nickname: string
  password?: string
  confirmPassword?: string
  positionId: Id
  regionId: Id
  /** Null means all stores of the region. */
  storeId?: Id | null
  email?: string
  tel?: string
  mobile: string
  businessCardPosition?: string
  isAdvisor: 0 | 1
  isShareRanking: 0 | 1
  status: EnabledStatus
}

export interface StaffPassword {
  userId: Id
  password: string
  confirmPassword: string
}

/** Whether a staff member manages the institution, some regions or some stores. */
export const ManagedScope = { institution: 1, regions: 2, stores: 3 } as const
export type ManagedScope = CodeOf<typeof ManagedScope>

export interface ManageableStores {
  type: ManagedScope
  regionList: TreeNode[]
  storeList: TreeNode[]
}

export interface ManageableStoresForm {
  userId: Id
  type: ManagedScope
  regionIds: Id[]
  storeIds: Id[]
}

export interface RegionRow {
  id: Id
  name: string
  status: EnabledStatus
  description: string
}

export interface RegionForm {
  id?: Id
  name: string
  code: string
  description: string
  status: 0 | 1 | ''
}

export interface StoreRow {
  id: Id
  storeName: string
  status: EnabledStatus
  regionName: string
  detailAddress: string
  mainBrandNameList?: string[]
}

/** A store. The form saves the complete record. */
export interface StoreRecord extends AreaWithCodes {
  id?: Id
  code?: string
  name: string
  fullName?: string
  /** 1: existing store, 2: new store, 3: acquired store, 4: store that is managed for its owner. */
  feature: number | ''
  /** 1: 4S store, 2: 3S store, 3: other. */
  type: number | ''
  regionId: Id
  status: EnabledStatus
  /** 1 if the mini program lists the store. */
  isRetailStore?: 0 | 1
  mainBrandCompanyCode?: string
  mainBrandCompanyName?: string
  mainBrandIds: Id[] | null
  /** The main brands as JSON: a list of `{ id, name }`. */
  mainBrands?: string
  brandDivisionCode?: string
  brandDivisionName?: string
  /** Address where customers can view the cars. The next five fields belong to it. */
  viewCarProvinceCode?: Id
  viewCarProvinceName?: string
  viewCarCityCode?: Id
  viewCarCityName?: string
  viewCarAreaCode?: Id
  viewCarAreaName?: string
  /** The area of the store, in the format of the area picker. */
  cityInfo?: unknown
  /** The area where customers view the cars, in the format of the area picker. */
  cityInfoView?: unknown
  viewCarStreet?: string
  detailAddress?: string
  transferRequirements?: string
  coverPicUrl?: string
  doorPicUrl?: string
  showroomPicUrl?: string
  morePicUrls?: string[]
  videoUrl?: string
  videoCoverUrl?: string
  video?: StoreVideo
  profile?: string
  hotline?: string
  chargePersonName?: string
  chargePersonTel?: string
  depositBank?: string
  accountNumber?: string
  accountName?: string
  socialCreditCode?: string
  // The server adds the following fields. The form doesn't change them.
  regionName?: string
  featureName?: string
  typeName?: string
  /** Names of the main brands, joined by full-width commas. */
  mainBrandNames?: string
  videoId?: string
}

export interface StoreVideo {
  businessId?: Id
  businessType: 'store'
  coverUrl?: string
  /** Id of the video's record. The id of the file on the video server is `videoId`. */
  id?: Id
  videoId?: string
  videoStatus?: Id
  videoUrl?: string
}
