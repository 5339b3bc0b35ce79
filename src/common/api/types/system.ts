import type { Id } from '@/store'
import type { Value } from './common'

export interface GetWorkerListParams {
  regionId?: Id
  storeId?: Id
  keywords?: Value
  perm?: Value
}

export interface UpdateSystemUserInfoParams {
  id: Id
  [field: string]: unknown
}

export interface UpdateUserQRParams {
  userId: Id
  qrCodePic?: Value
}

export interface UpdateUserWQRParams {
  userId: Id
  enterpriseQrcodePic?: Value
}

export interface GetMessagePageListParams {
  pageNum?: number
  pageSize?: number
  pushMessageClass?: Value
}

export interface ChangeMessageAllReadParams {
  pushMessageClass?: Value
}

export interface GetTaskCountParams {
  keywords?: Value
  regionId?: Id
  storeId?: Id
}

export interface GetHotUpdateInfoParams {
  version?: Value
}

export interface UpdateUserAvatarParams {
  userId: Id
  avatar?: Value
}

export interface UpdateUserPasswordParams {
  newPassword?: Value
  oldPassword?: Value
}

export interface SaveUserLoginRecordParams {
  deviceName?: Value
  deviceType?: Value
  deviceUuid?: Value
  loginCity?: Value
  loginIp?: Value
  loginStatus?: Value
  loginVersion?: Value
  osVersion?: Value
}

export interface GetUserLoginRecordListParams {
  createTime?: Value
  createUid?: Value
  pageNum?: number
  pageSize?: number
}

export interface GetUserLoginDetailRecordListParams {
  deviceUuid?: Value
  pageNum?: number
  pageSize?: number
}

export interface GetNoticeDetailParams {
  city?: Value
  deviceName?: Value
  deviceType?: Value
  deviceUuid?: Value
  eventType?: Value
  eventTypeName?: Value
  ip?: Value
  version?: Value
}

export interface NoticeEventClickParams {
  businessId?: Id
  city?: Value
  deviceName?: Value
  deviceType?: Value
  deviceUuid?: Value
  eventType?: Value
  eventTypeName?: Value
  ip?: Value
  version?: Value
}

export interface GetFinanceProductsListParams {
  pageNum?: number
  pageSize?: number
  keywords?: Value
  status?: Value
  storeId?: Id
}

export interface EditFinanceProductsParams {
  id: Id
  [field: string]: unknown
}

export interface EditFinanceProductsStatusParams {
  id: Id
  status?: Value
}

export interface GetVehicleConditionOrderListParams {
  pageNum?: number
  pageSize?: number
}

export interface SendRegisterVerifyCodeParams {
  phoneNumber?: Value
}

export interface RegisterCheckParams {
  phoneNumber?: Value
  verifyCode?: Value
}

export interface RegisterParams {
  areaId?: Id
  areaName?: Value
  cityId?: Id
  cityName?: Value
  provinceId?: Id
  provinceName?: Value
  detailAddress?: Value
  logoUrl?: Value
  name?: Value
  phoneNumber?: Value
  token?: Value
}

export interface UpdateOrganizationsFormDetailParams {
  id: Id
  areaId?: Id
  areaName?: Value
  cityId?: Id
  cityName?: Value
  detailAddress?: Value
  logoUrl?: Value
  name?: Value
  provinceId?: Id
  provinceName?: Value
}

export interface GetStaffListParams {
  pageNum?: number
  pageSize?: number
  keywords?: Value
  regionId?: Id
  storeId?: Id
}

export interface EditStaffParams {
  id: Id
  [field: string]: unknown
}

export interface UpdateStaffStatusParams {
  id: Id
  status?: Value
}

export interface GetRegionsListParams {
  hasAll?: Value
}

export interface EditStaffPasswordParams {
  userId: Id
  confirmPassword?: Value
  password?: Value
}

export interface GetRolesListParams {
  type?: Value
  userId?: Id
}

export interface GetUserRolesListParams {
  userId: Id
  type?: Value
}

export interface UpdateUserRolesParams {
  userId: Id
  roleIds?: unknown
  type?: Value
}

export interface UpdateUserStoreParams {
  userId: Id
  regionIds?: unknown
  storeIds?: unknown
  type?: Value
}

export interface GetUserStoreParams {
  userId: Id
  [field: string]: unknown
}

export interface GetRegionListParams {
  pageNum?: number
  pageSize?: number
  keywords?: Value
}

export interface UpdateRegionParams {
  id: Id
  [field: string]: unknown
}

export interface DelRegionParams {
  ids: Value
}

export interface GetStoreListPageParams {
  pageNum?: number
  pageSize?: number
  keywords?: Value
}

export interface UpdateStoreInfoParams {
  id: Id
  [field: string]: unknown
}

export interface DelStoreInfoParams {
  ids: Value
}

export interface UpdateStoreStatusParams {
  id: Id
  status?: Value
}

export interface SendResetPasswordVerifyCodeParams {
  phoneNumber?: Value
}

export interface ResetPasswordParams {
  password?: Value
  phoneNumber?: Value
  verifyCode?: Value
}

/** The current resource package. */
export interface HotUpdate {
  version: string
  appUrl: string
}

export interface IndexMenu {
  /** The user has chosen tools for the home screen. */
  isSetMenu: boolean
  menuList: { menuCode: string | number | null }[]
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

export interface HomeData {
  bannerList?: string[]
  [field: string]: unknown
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

export interface NoticeDetail {
  id: Id
  /** 1 a text, 2 a picture. */
  type: number
  content?: string
  imgUrl?: string
  /** The screen that a tap opens. */
  goLink?: string
}
