import { del, fillPath, form, get, pathOnly, post, put, silent } from '../endpoint'
import { requestDelete } from '../request'
import type { Id, UserInfo } from '@/store'
import type { By, ById, ListData, OpenRecord, Value } from '../types/common'
import type {
  ChangeMessageAllReadParams,
  DelRegionParams,
  DelStoreInfoParams,
  EditFinanceProductsParams,
  EditFinanceProductsStatusParams,
  EditStaffParams,
  EditStaffPasswordParams,
  GetFinanceProductsListParams,
  GetHotUpdateInfoParams,
  GetMessagePageListParams,
  GetNoticeDetailParams,
  GetRegionListParams,
  GetRegionsListParams,
  GetRolesListParams,
  GetStaffListParams,
  GetStoreListPageParams,
  GetTaskCountParams,
  GetUserLoginDetailRecordListParams,
  GetUserLoginRecordListParams,
  GetUserRolesListParams,
  GetUserStoreParams,
  GetVehicleConditionOrderListParams,
  GetWorkerListParams,
  HomeData,
  HomeRealTime,
  HotUpdate,
  IndexMenu,
  NoticeDetail,
  NoticeEventClickParams,
  RegisterCheckParams,
  RegisterParams,
  ResetPasswordParams,
  SaveUserLoginRecordParams,
  SendRegisterVerifyCodeParams,
  SendResetPasswordVerifyCodeParams,
  UpdateOrganizationsFormDetailParams,
  UpdateRegionParams,
  UpdateStaffStatusParams,
  UpdateStoreInfoParams,
  UpdateStoreStatusParams,
  UpdateSystemUserInfoParams,
  UpdateUserAvatarParams,
  UpdateUserPasswordParams,
  UpdateUserQRParams,
  UpdateUserRolesParams,
  UpdateUserStoreParams,
  UpdateUserWQRParams,
  UserLoginRecord,
} from '../types/system'

export const getSystemByUser = get<void, UserInfo>('erp-system/v1/users/me', silent)
export const getWorkerList = get<GetWorkerListParams, OpenRecord>('erp-system/v1/users/workerList')
export const getSystemUserInfo = get<ById, OpenRecord>('erp-system/v1/users/{id}', pathOnly)
export const getPositions = get<void, OpenRecord>('erp-system/v1/positions/select', pathOnly)
export const updateSystemUserInfo = put<UpdateSystemUserInfoParams>('erp-system/v1/users/{id}/businessCard')
export const updateUserQR = put<UpdateUserQRParams, OpenRecord>('erp-system/v1/users/{userId}/qrcode', form)
export const updateUserWQR = put<UpdateUserWQRParams, OpenRecord>(
  'erp-system/v1/users/{userId}/enterprise_qrcode',
  form,
)
export const getUnreadCont = get<void, number>('erp-system/v1/messages/getUnreadCont', silent)
export const getMessageList = get<void, OpenRecord>('erp-system/v1/messages/classes', pathOnly)
export const getMessagePageList = post<GetMessagePageListParams, OpenRecord[]>('erp-system/v1/messages/page')
export const changeMessageRead = put<ById, OpenRecord>('erp-system/v1/messages/{id}/markRead', pathOnly)
export const changeMessageAllRead = put<ChangeMessageAllReadParams, OpenRecord>(
  'erp-system/v1/messages/markAllRead',
  form,
)
export const getHomeData = get<void, HomeData>('erp-system/v1/homepage/data', silent)
export const getTaskCount = get<GetTaskCountParams, OpenRecord>('erp-system/v1/tasks/count')
export const getHomeRealTime = get<Partial<By<'regionId' | 'storeId'>>, HomeRealTime>(
  'erp-system/v1/homepage/data/realtime',
  silent,
)
export const getVisitingCard = get<ById, OpenRecord>('erp-system/v1/users/getVisitingCard/{id}', pathOnly)
export const getHotUpdateInfo = get<GetHotUpdateInfoParams, HotUpdate>(
  'erp-system/v1/app/getHotUpdateInfo',
  form,
  silent,
)
export const updateUserAvatar = put<UpdateUserAvatarParams, OpenRecord>(
  'erp-system/v1/users/{userId}/avatar',
  form,
)
export const updateUserPassword = put<UpdateUserPasswordParams>('erp-system/v1/users/app/password')
export const saveUserLoginRecord = post<SaveUserLoginRecordParams, OpenRecord>(
  'erp-system/v1/userLoginRecord/save',
  silent,
)
export const getUserLoginRecordList = post<GetUserLoginRecordListParams, UserLoginRecord[]>(
  'erp-system/v1/userLoginRecord/pageList',
)
export const getUserLoginDetailRecordList = post<GetUserLoginDetailRecordListParams, UserLoginRecord[]>(
  'erp-system/v1/userLoginRecord/detailedPageList',
)
export const getManageTenantsList = get<By<'userId'>, OpenRecord>(
  'erp-system/v1/users/platform/{userId}/manageTenants',
  pathOnly,
  silent,
)
export const getNoticeDetail = post<GetNoticeDetailParams, NoticeDetail | null>(
  'erp-system/v1/notice',
  silent,
)
export const noticeEventClick = post<NoticeEventClickParams, OpenRecord>(
  'erp-system/v1/eventTrace/add',
  silent,
)
export const saveIndexMenuSet = put<{ menuCode: Value; menuName: string; sort: string }[]>(
  'erp-system/v1/userIndexMenuSet/saveIndexMenuSet',
)
export const getIndexMenuSet = get<By<'userId'>, IndexMenu>(
  'erp-system/v1/userIndexMenuSet/{userId}/getIndexMenuSet',
)
export const getFinanceProductsList = get<GetFinanceProductsListParams, OpenRecord[]>(
  'erp-system/v1/financeProducts/app/pages',
  form,
)
export const addFinanceProducts = post<object>('erp-system/v1/financeProducts')
export const editFinanceProducts = put<EditFinanceProductsParams>('erp-system/v1/financeProducts/{id}')
export const getFinanceProductsFormData = get<ById, OpenRecord>('erp-system/v1/financeProducts/{id}/formData')
export const delFinanceProducts = (id: Id) =>
  requestDelete(fillPath('erp-system/v1/financeProducts/{id}', { id }))
export const editFinanceProductsStatus = put<EditFinanceProductsStatusParams>(
  'erp-system/v1/financeProducts/{id}/status',
  form,
)
export const getFinanceProductsInfo = get<By<'financeProductId'>, OpenRecord>(
  'erp-system/v1/financeProducts/{financeProductId}/info',
  form,
)
export const getFinanceProductsDetail = get<ById, OpenRecord>('erp-system/v1/financeProducts/{id}/detail')
export const getVehicleConditionOrderList = post<GetVehicleConditionOrderListParams, OpenRecord[]>(
  'erp-system/v1/vehicleConditionOrder/app/user/getPage',
)
export const sendRegisterVerifyCode = post<SendRegisterVerifyCodeParams, OpenRecord>(
  'erp-system/v1/organizations/sendRegisterVerifyCode',
  form,
)
export const registerCheck = post<RegisterCheckParams, OpenRecord>(
  'erp-system/v1/organizations/registerCheck',
)
export const register = post<RegisterParams, OpenRecord>('erp-system/v1/organizations/register')
export const getOrganizationsDetail = get<ById, OpenRecord>(
  'erp-system/v1/organizations/{id}/detail',
  pathOnly,
)
export const getOrganizationsFormDetail = get<ById, OpenRecord>(
  'erp-system/v1/organizations/{id}/form',
  pathOnly,
)
export const updateOrganizationsFormDetail = put<UpdateOrganizationsFormDetailParams>(
  'erp-system/v1/organizations/{id}/update',
)
export const updateCertificationApply = post<object>('erp-system/v1/organizations/certificationApply/submit')
export const getPersonInfo = get<By<'userId'>, OpenRecord>(
  'erp-system/v1/users/{userId}/personInfo',
  pathOnly,
)
export const getStaffList = get<GetStaffListParams, ListData>('erp-system/v1/staffs/page')
export const getStaffDetail = get<ById, OpenRecord>('erp-system/v1/staffs/{id}/detail', form)
export const delStaff = del<ById>('erp-system/v1/staffs/{id}', form)
export const addStaff = post<object>('erp-system/v1/staffs')
export const editStaff = put<EditStaffParams, OpenRecord>('erp-system/v1/users/{id}')
export const updateStaffStatus = put<UpdateStaffStatusParams>('erp-system/v1/users/{id}/status', form)
export const getStaffDetailForm = get<ById, OpenRecord>('erp-system/v1/staffs/{id}/form', form)
export const getPositionsList = get<object, OpenRecord>('erp-system/v1/positions/select', form)
export const getRegionsList = get<GetRegionsListParams, OpenRecord>('erp-system/v1/regions/select')
export const getStoreListByRegionId = get<Partial<By<'regionId'>>, OpenRecord>(
  'erp-system/v1/stores/listManageStoresByRegionId',
  form,
)
export const editStaffPassword = put<EditStaffPasswordParams, OpenRecord>(
  'erp-system/v1/users/{userId}/password',
  form,
)
export const getRolesList = get<GetRolesListParams, OpenRecord>('erp-system/v1/roles')
export const getUserRolesList = get<GetUserRolesListParams, OpenRecord>(
  'erp-system/v1/users/{userId}/roleIds',
  form,
)
export const updateUserRoles = put<UpdateUserRolesParams>('erp-system/v1/users/{userId}/roles', form)
export const updateUserStore = put<UpdateUserStoreParams, OpenRecord>('erp-system/v1/users/{userId}/stores')
export const getUserStore = get<GetUserStoreParams, OpenRecord>('erp-system/v1/users/{userId}/stores')
export const getRegionList = get<GetRegionListParams, ListData>('erp-system/v1/regions/app/page', form)
export const addRegion = post<object>('erp-system/v1/regions')
export const getRegionDetailForm = get<ById, OpenRecord>('erp-system/v1/regions/{id}/form', form)
export const updateRegion = put<UpdateRegionParams>('erp-system/v1/regions/{id}')
export const delRegion = del<DelRegionParams>('erp-system/v1/regions/{ids}', form)
export const getManageableStoreInfo = get<ById, OpenRecord>(
  'erp-system/v1/users/{id}/manageableStoreInfo',
  form,
)
export const getStoreListPage = get<GetStoreListPageParams, ListData>('erp-system/v1/stores/app/page', form)
export const getRegionExists = get<object, OpenRecord>('erp-system/v1/regions/exists', form)
export const addStoreInfo = post<object>('erp-system/v1/stores')
export const updateStoreInfo = put<UpdateStoreInfoParams>('erp-system/v1/stores/{id}')
export const getStoreInfo = get<ById, OpenRecord>('erp-system/v1/stores/{id}', form)
export const delStoreInfo = del<DelStoreInfoParams>('erp-system/v1/stores/{ids}', form)
export const updateStoreStatus = put<UpdateStoreStatusParams>('erp-system/v1/stores/{id}/status', form)
export const sendResetPasswordVerifyCode = post<SendResetPasswordVerifyCodeParams, OpenRecord>(
  'erp-system/v1/users/sendResetPasswordVerifyCode',
  form,
)
export const resetPassword = put<ResetPasswordParams>('erp-system/v1/users/resetPassword')
