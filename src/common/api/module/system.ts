/*
 * Declares the calls about people and their organization: the signed-in user, messages, the home
 * screen, finance products, the institution, staff, regions and stores. Nearly all are built by
 * helpers from a path template, and placeholders such as {id} are named after fields of the
 * request. Records that can be edited mostly have a form call whose result type is also the
 * request type of the save call, so a loaded form can be changed and sent back. Registration has a
 * fixed order: request the code, exchange it for a token with registerCheck, then call register.
 */
import type { Id, TreeNode } from '@/common/api/types/common'
import type { UserInfo } from '@/common/api/types/system'
import { del, fillPath, asForm, get, pathOnly, post, put, hideLoading } from '../endpoint'
import { requestDelete, requestPut } from '../request'
import type { IdFields, WithId, ListData, PageQuery, ScopeQuery } from '../types/common'
import type {
  BusinessCard,
  CertificationApply,
  FinanceProductDetail,
  FinanceProductForm,
  FinanceProductInfo,
  FinanceProductQuery,
  FinanceProductRow,
  HomeData,
  HomeRealTime,
  HomeTool,
  HotUpdate,
  IndexMenu,
  LoginRecordForm,
  ManageableStores,
  ManageableStoresForm,
  MessageClass,
  MessageDay,
  NoticeDetail,
  NoticeEvent,
  InstitutionDetail,
  InstitutionForm,
  PersonInfo,
  RegionForm,
  RegionRow,
  Registration,
  ReportOrder,
  StaffDetail,
  StaffForm,
  StaffPassword,
  StaffRow,
  StatusChange,
  StoreRecord,
  StoreRow,
  TaskCount,
  SwitchableInstitution,
  UserLoginRecord,
  FollowerCandidate,
} from '../types/system'

// The signed-in user

export const getSystemByUser = get<void, UserInfo>('erp-system/v1/users/me', hideLoading)
export const getPersonInfo = get<IdFields<'userId'>, PersonInfo>(
  'erp-system/v1/users/{userId}/personInfo',
  pathOnly,
)
export const updateUserAvatar = put<IdFields<'userId'> & { avatar: string }>(
  'erp-system/v1/users/{userId}/avatar',
  asForm,
)
/**
 * Needs the old password. A user who no longer knows it goes through sendResetPasswordVerifyCode
 * and resetPassword instead.
 */
export const updateUserPassword = put<{ oldPassword: string; newPassword: string }>(
  'erp-system/v1/users/app/password',
)
export const sendResetPasswordVerifyCode = post<{ phoneNumber: string }>(
  'erp-system/v1/users/sendResetPasswordVerifyCode',
  asForm,
)
/**
 * The phone number and the code requested with sendResetPasswordVerifyCode take the place of the
 * old password, so request the code for the same number first.
 */
export const resetPassword = put<{ phoneNumber: string; verifyCode: string; password: string }>(
  'erp-system/v1/users/resetPassword',
)
export const saveUserLoginRecord = post<LoginRecordForm>('erp-system/v1/userLoginRecord/save', hideLoading)
/** Loads the devices of the user, each with its latest sign-in. */
export const getUserLoginRecordList = post<PageQuery & { createTime: ''; createUid: 0 }, UserLoginRecord[]>(
  'erp-system/v1/userLoginRecord/pageList',
)
/**
 * Loads the sign-ins of one device, page by page. The `deviceUuid` selects the device, where
 * getUserLoginRecordList covers them all.
 */
export const getUserLoginDetailRecordList = post<PageQuery & { deviceUuid: string }, UserLoginRecord[]>(
  'erp-system/v1/userLoginRecord/detailedPageList',
)
export const getManageTenantsList = get<IdFields<'userId'>, SwitchableInstitution[]>(
  'erp-system/v1/users/platform/{userId}/manageTenants',
  pathOnly,
  hideLoading,
)

// The business card

export const getVisitingCard = get<WithId, BusinessCard>('erp-system/v1/users/getVisitingCard/{id}', pathOnly)
export const getSystemUserInfo = get<WithId, BusinessCard>('erp-system/v1/users/{id}', pathOnly)
/**
 * The request is the card alone, yet the path needs {id}, so the card must carry the id of its
 * user.
 */
export const updateSystemUserInfo = put<BusinessCard>('erp-system/v1/users/{id}/businessCard')
export const updateUserQR = put<IdFields<'userId'> & { qrCodePic: string }>(
  'erp-system/v1/users/{userId}/qrcode',
  asForm,
)
/**
 * The enterprise code has its own field and endpoint, so saving it doesn't send the personal code
 * of updateUserQR, and the reverse.
 */
export const updateUserWQR = put<IdFields<'userId'> & { enterpriseQrcodePic: string }>(
  'erp-system/v1/users/{userId}/enterprise_qrcode',
  asForm,
)

// Messages and announcements

export const getUnreadCont = get<void, number>('erp-system/v1/messages/getUnreadCont', hideLoading)
/**
 * Returns the classes of messages, not the messages. Those are loaded for one class at a time with
 * getMessagePageList.
 */
export const getMessageList = get<void, MessageClass[]>('erp-system/v1/messages/classes', pathOnly)
/**
 * The array holds MessageDay entries instead of single messages, so don't take its length for the
 * number of messages when paging.
 */
export const getMessagePageList = post<PageQuery & { pushMessageClass: Id }, MessageDay[]>(
  'erp-system/v1/messages/page',
)
export const changeMessageRead = put<WithId>('erp-system/v1/messages/{id}/markRead', pathOnly, hideLoading)
/**
 * Marks a whole class as read, where changeMessageRead takes the id of one message.
 */
export const changeMessageAllRead = put<{ pushMessageClass: Id }>(
  'erp-system/v1/messages/markAllRead',
  asForm,
)
/**
 * The result can be null, and callers must handle that before showing a notice.
 */
export const getNoticeDetail = post<NoticeEvent, NoticeDetail | null>('erp-system/v1/notice', hideLoading)
/**
 * Takes the same event as getNoticeDetail plus a `businessId`, so that the click can be recorded
 * against a particular record.
 */
export const noticeEventClick = post<NoticeEvent & IdFields<'businessId'>>(
  'erp-system/v1/eventTrace/add',
  hideLoading,
)

// The home screen

export const getHomeData = get<void, HomeData>('erp-system/v1/homepage/data', hideLoading)
export const getHomeRealTime = get<ScopeQuery, HomeRealTime>(
  'erp-system/v1/homepage/data/realtime',
  hideLoading,
)
export const getTaskCount = get<ScopeQuery & { keywords?: string }, TaskCount>('erp-system/v1/tasks/count')
export const getIndexMenuSet = get<IdFields<'userId'>, IndexMenu>(
  'erp-system/v1/userIndexMenuSet/{userId}/getIndexMenuSet',
)
/**
 * Passes the array itself to requestPut, while the `put` calls in this module take an object with
 * named fields. The path has no user id, unlike the one of getIndexMenuSet.
 */
export const saveIndexMenuSet = (tools: HomeTool[]) =>
  requestPut('erp-system/v1/userIndexMenuSet/saveIndexMenuSet', tools)
export const getHotUpdateInfo = get<{ version: string }, HotUpdate>(
  'erp-system/v1/app/getHotUpdateInfo',
  asForm,
  hideLoading,
)

// Finance products, and purchases of vehicle-history reports

export const getFinanceProductsList = get<FinanceProductQuery, FinanceProductRow[]>(
  'erp-system/v1/financeProducts/app/pages',
  asForm,
)
export const getFinanceProductsDetail = get<WithId, FinanceProductDetail>(
  'erp-system/v1/financeProducts/{id}/detail',
)
/**
 * The key is `financeProductId`, not `id` as in the detail and form calls, because the placeholder
 * in this path has that name.
 */
export const getFinanceProductsInfo = get<IdFields<'financeProductId'>, FinanceProductInfo>(
  'erp-system/v1/financeProducts/{financeProductId}/info',
  asForm,
)
/**
 * Loads the type that editFinanceProducts sends back; the detail and info calls return other
 * types, which can't be saved.
 */
export const getFinanceProductsFormData = get<WithId, FinanceProductForm>(
  'erp-system/v1/financeProducts/{id}/formData',
)
export const addFinanceProducts = post<FinanceProductForm>('erp-system/v1/financeProducts')
/**
 * Adding and editing share one form type, but only this path contains {id}, so the form must hold
 * the id of an existing product.
 */
export const editFinanceProducts = put<FinanceProductForm>('erp-system/v1/financeProducts/{id}')
/**
 * StatusChange is also the request type for staff members and stores, so a change to that type
 * affects all three endpoints.
 */
export const editFinanceProductsStatus = put<StatusChange>(
  'erp-system/v1/financeProducts/{id}/status',
  asForm,
)
/**
 * Takes the bare id instead of an object, so it fills the path itself: the id '7' gives
 * `erp-system/v1/financeProducts/7`.
 */
export const delFinanceProducts = (id: Id) =>
  requestDelete(fillPath('erp-system/v1/financeProducts/{id}', { id }))
export const getVehicleConditionOrderList = post<PageQuery, ReportOrder[]>(
  'erp-system/v1/vehicleConditionOrder/app/user/getPage',
)

// The institution

export const sendRegisterVerifyCode = post<{ phoneNumber: string }>(
  'erp-system/v1/organizations/sendRegisterVerifyCode',
  asForm,
)
/** Checks the code from the text message and returns a token, which `register` requires. */
export const registerCheck = post<{ phoneNumber: string; verifyCode: string }, string>(
  'erp-system/v1/organizations/registerCheck',
)
/** Registers an institution and returns a token with which the user is signed in. */
export const register = post<Registration, string>('erp-system/v1/organizations/register')
export const getOrganizationsDetail = get<WithId, InstitutionDetail>(
  'erp-system/v1/organizations/{id}/detail',
  pathOnly,
)
export const getOrganizationsFormDetail = get<WithId, InstitutionForm>(
  'erp-system/v1/organizations/{id}/form',
  pathOnly,
)
/**
 * Send the form from getOrganizationsFormDetail, not the detail record. It must include the id,
 * which the path needs.
 */
export const updateOrganizationsFormDetail = put<InstitutionForm>('erp-system/v1/organizations/{id}/update')
export const updateCertificationApply = post<CertificationApply>(
  'erp-system/v1/organizations/certificationApply/submit',
)

// Staff members

export const getWorkerList = get<ScopeQuery & { keywords?: string; perm: string }, FollowerCandidate[]>(
  'erp-system/v1/users/workerList',
)
/**
 * The rows come inside ListData, not as a plain array like the staff of getWorkerList.
 */
export const getStaffList = get<PageQuery & ScopeQuery & { keywords?: string }, ListData<StaffRow>>(
  'erp-system/v1/staffs/page',
)
export const getStaffDetail = get<WithId, StaffDetail>('erp-system/v1/staffs/{id}/detail', asForm)
export const getStaffDetailForm = get<WithId, StaffForm>('erp-system/v1/staffs/{id}/form', asForm)
export const addStaff = post<StaffForm>('erp-system/v1/staffs')
/**
 * Staff members are added and deleted under `staffs`, but edited under `users`, as are their
 * status, password and roles. Don't derive one path from the other.
 */
export const editStaff = put<StaffForm>('erp-system/v1/users/{id}')
export const delStaff = del<WithId>('erp-system/v1/staffs/{id}', asForm)
export const updateStaffStatus = put<StatusChange>('erp-system/v1/users/{id}/status', asForm)
/**
 * This path is filled from `userId`, not from `id` as in the calls around it.
 */
export const editStaffPassword = put<StaffPassword>('erp-system/v1/users/{userId}/password', asForm)
export const getPositions = get<void, TreeNode[]>('erp-system/v1/positions/select', pathOnly)
/**
 * Same path and result type as getPositions; only the option differs. If the path changes, change
 * both.
 */
export const getPositionsList = get<void, TreeNode[]>('erp-system/v1/positions/select', asForm)
export const getRolesList = get<IdFields<'userId'> & { type: 1 }, { id: Id; name: string }[]>(
  'erp-system/v1/roles',
)
/**
 * Returns only the ids of the roles that the staff member has; the names come from getRolesList.
 * To save a choice of roles 3 and 5, updateUserRoles gets `roleIds` "3,5".
 */
export const getUserRolesList = get<IdFields<'userId'> & { type: 1 }, Id[]>(
  'erp-system/v1/users/{userId}/roleIds',
  asForm,
)
/** Replaces the roles of a staff member. `roleIds` are joined by commas. */
export const updateUserRoles = put<IdFields<'userId'> & { roleIds: string; type: 1 }>(
  'erp-system/v1/users/{userId}/roles',
  asForm,
)
/**
 * Here `id` is the id of the user, not of a store.
 */
export const getManageableStoreInfo = get<WithId, ManageableStores>(
  'erp-system/v1/users/{id}/manageableStoreInfo',
  asForm,
)
/**
 * Declares no response type. Use getManageableStoreInfo where typed data is needed.
 */
export const getUserStore = get<IdFields<'userId'>>('erp-system/v1/users/{userId}/stores')
export const updateUserStore = put<ManageableStoresForm>('erp-system/v1/users/{userId}/stores')

// Regions and stores

export const getRegionsList = get<{ hasAll: 0 | 1 } | void, TreeNode[]>('erp-system/v1/regions/select')
/**
 * Takes no argument: the answer concerns regions as a whole, not a particular one.
 */
export const getRegionExists = get<void, boolean>('erp-system/v1/regions/exists', asForm)
export const getRegionList = get<PageQuery & { keywords: string }, ListData<RegionRow>>(
  'erp-system/v1/regions/app/page',
  asForm,
)
export const getRegionDetailForm = get<WithId, RegionForm>('erp-system/v1/regions/{id}/form', asForm)
export const addRegion = post<RegionForm>('erp-system/v1/regions')
export const updateRegion = put<RegionForm>('erp-system/v1/regions/{id}')
/**
 * The key is `ids` even when a single region is deleted, because the placeholder has that name.
 * delStoreInfo works the same way.
 */
export const delRegion = del<IdFields<'ids'>>('erp-system/v1/regions/{ids}', asForm)
export const getStoreListByRegionId = get<IdFields<'regionId'>, TreeNode[]>(
  'erp-system/v1/stores/listManageStoresByRegionId',
  asForm,
)
export const getStoreListPage = get<PageQuery & { keywords: string }, ListData<StoreRow>>(
  'erp-system/v1/stores/app/page',
  asForm,
)
/**
 * One type, StoreRecord, is used to load, add and update a store, so a field added to it reaches
 * all three calls.
 */
export const getStoreInfo = get<WithId, StoreRecord>('erp-system/v1/stores/{id}', asForm)
export const addStoreInfo = post<StoreRecord>('erp-system/v1/stores')
/**
 * The record must hold its id here, to fill the path; addStoreInfo has no such placeholder.
 */
export const updateStoreInfo = put<StoreRecord>('erp-system/v1/stores/{id}')
export const updateStoreStatus = put<StatusChange>('erp-system/v1/stores/{id}/status', asForm)
export const delStoreInfo = del<IdFields<'ids'>>('erp-system/v1/stores/{ids}', asForm)
