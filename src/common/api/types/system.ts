import type { FormNumber, CodeOf, Id, ExtensibleRecord, PageQuery, Area, TreeNode } from './common'

/** Of staff members, regions, stores and finance products. */
export const EnabledStatus = { disabled: 0, enabled: 1 } as const
export type EnabledStatus = CodeOf<typeof EnabledStatus>

/** The signed-in user as the user service answers it; the store keeps the record whole. */
export interface UserInfo {
  id?: number | string
  username?: string
  nickname?: string
  mobile?: string
  avatar?: string
  positionName?: string
  /** "ROOT" and "PT_ADMIN" hold every permission. */
  roles?: string[]
  perms?: string[]
  tenantId?: number | string
  /** The institution the user last switched to. */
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
  /** The push alias that the host registers. */
  voIp?: string
  brandLogoUrl?: string
  isFirstLogin?: boolean | number
  [field: string]: unknown
}

// Users

/** A colleague who may take over a lead or work order. */
export interface FollowerCandidate {
  userId: Id
  nickname: string
  /** How many records the person follows up. */
  followupNum: number
  storeName: string
}

export interface BusinessCard extends ExtensibleRecord {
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
  /** The codes of its owner's WeChat and WeCom. */
  qrcodePic?: string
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

export interface PushMessage extends ExtensibleRecord {
  id: Id
  /** Names the screen of the record. */
  fb: number
  /** Id of the record. */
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

export interface NoticeDetail {
  id: Id
  /** 1 a text, 2 a picture. */
  type: number
  content?: string
  imgUrl?: string
  /** The screen that a tap opens. */
  goLink?: string
}

/** An announcement was seen ("notice_view") or tapped ("notice_clicked"), by which device and where. */
export interface NoticeEvent extends ExtensibleRecord {
  eventType: string
  eventTypeName: string
}

// Home screen

export interface HomeData extends ExtensibleRecord {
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
  drivenDistance: number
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
  /** Decide which lists there are. */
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
  /** The user has chosen tools for the home screen. */
  isSetMenu: boolean
  menuList: { menuCode: string | number | null }[]
}

export interface HomeTool {
  menuCode?: string | number
  menuName: string
  /** The place, from 0, as text. */
  sort: string
}

/** The current resource package. */
export interface HotUpdate {
  version: string
  appUrl: string
}

// Finance plans

export interface FinanceProductQuery extends PageQuery {
  keywords?: string
  /** 1 only the enabled ones, empty all. */
  status: 1 | ''
  storeId?: Id
}

export interface FinanceProductRow extends ExtensibleRecord {
  id: Id
  name: string
  isDefault: number
  status: EnabledStatus
}

export interface FinanceProductForm {
  id?: Id
  name: string
  /** In percent. */
  minFirstPaymentRatio: FormNumber
  /** Interest in 元 on 100,000 元 over so many months. */
  interest12: FormNumber
  interest24: FormNumber
  interest36: FormNumber
  isDefault: 0 | 1
  remark: string
}

/** One term of a plan. */
export interface FinancePeriod {
  label: string
  /** In months. */
  value: number
  /** By month, as a fraction. */
  interestRate: number
  monthlyPayment?: FormNumber
}

export interface FinanceProductInfo extends ExtensibleRecord {
  minFirstPaymentRatio: number
  periodList: FinancePeriod[]
}

export interface FinanceProductDetail extends FinanceProductRow {
  periodList: { label: string; monthlyInterestRate: string; annualInterestRate: string }[]
}

/** An order of paid vehicle-history reports. */
export interface ReportOrder extends ExtensibleRecord {
  type: 1 | 2 | 3
  /** In 元. */
  payMoney: number
  count: number
  useCount: number
}

// Institution

export interface Registration extends Area {
  name: string
  detailAddress: string
  logoUrl: string
  phoneNumber: string
  /** From `registerCheck`. */
  token: string
}

export interface InstitutionForm extends Area {
  id: Id
  name: string
  detailAddress: string
  logoUrl: string
}

export const CertificationStep = { application: 1, decision: 2 } as const

export interface InstitutionDetail extends ExtensibleRecord {
  name?: string
  logoUrl?: string
  /** The region in words. */
  location?: string
  detailAddress?: string
  certificationStatusName?: string
  businessLicenseCode?: string
  businessLicenseImgUrl?: string
  corporationName?: string
  corporationIdCardNumber?: string
  /** The side with the portrait; the back has the emblem. */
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

export interface StaffDetail extends ExtensibleRecord {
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
  /** Null: all stores of the region. */
  storeId?: Id | null
  email: string
  tel: string
  mobile: string
  businessCardPosition: string
  isAdvisor: 0 | 1
  isShareRanking: 0 | 1
  status: EnabledStatus
}

export interface StaffPassword {
  userId: Id
  password: string
  confirmPassword: string
}

/** What a staff member manages. */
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

export interface RegionForm extends ExtensibleRecord {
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

/** A store, as its form sends it whole and its detail shows it. */
export interface StoreRecord extends ExtensibleRecord {
  id?: Id
  code?: string
  name: string
  fullName?: string
  /** 1 an old store, 2 a new one, 3 bought, 4 managed for others. */
  feature: number | ''
  /** 1 a 4S store, 2 a 3S store, 3 another. */
  type: number | ''
  regionId: Id
  status: EnabledStatus
  /** Listed in the mini program. */
  isRetailStore?: 0 | 1
  mainBrandCompanyCode?: string
  mainBrandCompanyName?: string
  mainBrandIds: Id[] | null
  /** Those as JSON: a list of `{ id, name }`. */
  mainBrands?: string
  brandDivisionCode?: string
  brandDivisionName?: string
  /** Where the store is. */
  provinceCode?: Id
  provinceName?: string
  cityCode?: Id
  cityName?: string
  areaCode?: Id
  areaName?: string
  /** Where its cars are to be seen. */
  viewCarProvinceCode?: Id
  viewCarProvinceName?: string
  viewCarCityCode?: Id
  viewCarCityName?: string
  viewCarAreaCode?: Id
  viewCarAreaName?: string
  /** Both places once more, as the chooser gives them. */
  cityInfo?: unknown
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
  // The service adds these.
  regionName?: string
  featureName?: string
  typeName?: string
  /** Joined by full-width commas. */
  mainBrandNames?: string
  videoId?: string
}

export interface StoreVideo {
  businessId?: Id
  businessType: 'store'
  coverUrl?: string
  /** The record of the vehicle service; `videoId` is the file of the video service. */
  id?: Id
  videoId?: string
  videoStatus?: Id
  videoUrl?: string
}
