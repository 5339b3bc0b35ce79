import { del, form, get, pathOnly, post, put, silent, type Fields } from '../endpoint'

export interface UserLoginRecord {
  deviceType: string
  deviceName: string
  deviceUuid: string
  loginTime: string
  loginCity: string
  loginIp: string
  loginVersion: string
}

export const getSystemByUser = get<void>('erp-system/v1/users/me', silent)
export const getWorkerList = get<Fields<'regionId' | 'storeId' | 'keywords' | 'perm'>>(
  'erp-system/v1/users/workerList',
)
export const getSystemUserInfo = get<Fields<'id'>>('erp-system/v1/users/{id}', pathOnly)
export const getPositions = get<void>('erp-system/v1/positions/select', pathOnly)
export const updateSystemUserInfo = put<Fields<'id'>>('erp-system/v1/users/{id}/businessCard')
export const updateUserQR = put<Fields<'userId' | 'qrCodePic'>>('erp-system/v1/users/{userId}/qrcode', form)
export const updateUserWQR = put<Fields<'userId' | 'enterpriseQrcodePic'>>(
  'erp-system/v1/users/{userId}/enterprise_qrcode',
  form,
)
export const getUnreadCont = get<void>('erp-system/v1/messages/getUnreadCont', silent)
export const getMessageList = get<void>('erp-system/v1/messages/classes', pathOnly)
export const getMessagePageList = post<Fields<'pageNum' | 'pageSize' | 'pushMessageClass'>>(
  'erp-system/v1/messages/page',
)
export const changeMessageRead = put<Fields<'id'>>('erp-system/v1/messages/{id}/markRead', pathOnly)
export const changeMessageAllRead = put<Fields<'pushMessageClass'>>(
  'erp-system/v1/messages/markAllRead',
  form,
)
export const getHomeData = get<void>('erp-system/v1/homepage/data', silent)
export const getTaskCount = get<Fields<'keywords' | 'regionId' | 'storeId'>>('erp-system/v1/tasks/count')
export const getHomeRealTime = get<Fields<'regionId' | 'storeId'>>(
  'erp-system/v1/homepage/data/realtime',
  silent,
)
export const getVisitingCard = get<Fields<'id'>>('erp-system/v1/users/getVisitingCard/{id}', pathOnly)
export const getHotUpdateInfo = get<Fields<'version'>>('erp-system/v1/app/getHotUpdateInfo', form, silent)
export const updateUserAvatar = put<Fields<'userId' | 'avatar'>>('erp-system/v1/users/{userId}/avatar', form)
export const updateUserPassword = put<Fields<'newPassword' | 'oldPassword'>>(
  'erp-system/v1/users/app/password',
)
export const saveUserLoginRecord = post<
  Fields<
    | 'deviceName'
    | 'deviceType'
    | 'deviceUuid'
    | 'loginCity'
    | 'loginIp'
    | 'loginStatus'
    | 'loginVersion'
    | 'osVersion'
  >
>('erp-system/v1/userLoginRecord/save', silent)
export const getUserLoginRecordList = post<
  Fields<'createTime' | 'createUid' | 'pageNum' | 'pageSize'>,
  UserLoginRecord[]
>('erp-system/v1/userLoginRecord/pageList')
export const getUserLoginDetailRecordList = post<
  Fields<'deviceUuid' | 'pageNum' | 'pageSize'>,
  UserLoginRecord[]
>('erp-system/v1/userLoginRecord/detailedPageList')
export const getManageTenantsList = get<Fields<'userId'>>(
  'erp-system/v1/users/platform/{userId}/manageTenants',
  pathOnly,
  silent,
)
export const getNoticeDetail = post<
  Fields<
    'city' | 'deviceName' | 'deviceType' | 'deviceUuid' | 'eventType' | 'eventTypeName' | 'ip' | 'version'
  >
>('erp-system/v1/notice', silent)
export const noticeEventClick = post<
  Fields<
    | 'businessId'
    | 'city'
    | 'deviceName'
    | 'deviceType'
    | 'deviceUuid'
    | 'eventType'
    | 'eventTypeName'
    | 'ip'
    | 'version'
  >
>('erp-system/v1/eventTrace/add', silent)
export const saveIndexMenuSet = put<object>('erp-system/v1/userIndexMenuSet/saveIndexMenuSet')
export const getIndexMenuSet = get<Fields<'userId'>>(
  'erp-system/v1/userIndexMenuSet/{userId}/getIndexMenuSet',
)
export const getFinanceProductsList = get<Fields<'pageNum' | 'pageSize' | 'keywords' | 'status' | 'storeId'>>(
  'erp-system/v1/financeProducts/app/pages',
  form,
)
export const addFinanceProducts = post<object>('erp-system/v1/financeProducts')
export const editFinanceProducts = put<Fields<'id'>>('erp-system/v1/financeProducts/{id}')
export const getFinanceProductsFormData = get<Fields<'id'>>('erp-system/v1/financeProducts/{id}/formData')
export const delFinanceProducts = del<Fields<'argument'>>(
  'erp-system/v1/financeProducts/{argument}',
  pathOnly,
)
export const editFinanceProductsStatus = put<Fields<'id' | 'status'>>(
  'erp-system/v1/financeProducts/{id}/status',
  form,
)
export const getFinanceProductsInfo = get<Fields<'financeProductId'>>(
  'erp-system/v1/financeProducts/{financeProductId}/info',
  form,
)
export const getFinanceProductsDetail = get<Fields<'id'>>('erp-system/v1/financeProducts/{id}/detail')
export const getVehicleConditionOrderList = post<Fields<'pageNum' | 'pageSize'>>(
  'erp-system/v1/vehicleConditionOrder/app/user/getPage',
)
export const sendRegisterVerifyCode = post<Fields<'phoneNumber'>>(
  'erp-system/v1/organizations/sendRegisterVerifyCode',
  form,
)
export const registerCheck = post<Fields<'phoneNumber' | 'verifyCode'>>(
  'erp-system/v1/organizations/registerCheck',
)
export const register = post<
  Fields<
    | 'areaId'
    | 'areaName'
    | 'cityId'
    | 'cityName'
    | 'provinceId'
    | 'provinceName'
    | 'detailAddress'
    | 'logoUrl'
    | 'name'
    | 'phoneNumber'
    | 'token'
  >
>('erp-system/v1/organizations/register')
export const getOrganizationsDetail = get<Fields<'id'>>('erp-system/v1/organizations/{id}/detail', pathOnly)
export const getOrganizationsFormDetail = get<Fields<'id'>>('erp-system/v1/organizations/{id}/form', pathOnly)
export const updateOrganizationsFormDetail = put<
  Fields<
    | 'id'
    | 'areaId'
    | 'areaName'
    | 'cityId'
    | 'cityName'
    | 'detailAddress'
    | 'logoUrl'
    | 'name'
    | 'provinceId'
    | 'provinceName'
  >
>('erp-system/v1/organizations/{id}/update')
export const updateCertificationApply = post<object>('erp-system/v1/organizations/certificationApply/submit')
export const getPersonInfo = get<Fields<'userId'>>('erp-system/v1/users/{userId}/personInfo', pathOnly)
export const getStaffList =
  get<Fields<'pageNum' | 'pageSize' | 'keywords' | 'regionId' | 'storeId'>>('erp-system/v1/staffs/page')
export const getStaffDetail = get<Fields<'id'>>('erp-system/v1/staffs/{id}/detail', form)
export const delStaff = del<Fields<'id'>>('erp-system/v1/staffs/{id}', form)
export const addStaff = post<object>('erp-system/v1/staffs')
export const editStaff = put<Fields<'id'>>('erp-system/v1/users/{id}')
export const updateStaffStatus = put<Fields<'id' | 'status'>>('erp-system/v1/users/{id}/status', form)
export const getStaffDetailForm = get<Fields<'id'>>('erp-system/v1/staffs/{id}/form', form)
export const getPositionsList = get<object>('erp-system/v1/positions/select', form)
export const getRegionsList = get<Fields<'hasAll'>>('erp-system/v1/regions/select')
export const getStoreListByRegionId = get<Fields<'regionId'>>(
  'erp-system/v1/stores/listManageStoresByRegionId',
  form,
)
export const editStaffPassword = put<Fields<'userId' | 'confirmPassword' | 'password'>>(
  'erp-system/v1/users/{userId}/password',
  form,
)
export const getRolesList = get<Fields<'type' | 'userId'>>('erp-system/v1/roles')
export const getUserRolesList = get<Fields<'userId' | 'type'>>('erp-system/v1/users/{userId}/roleIds', form)
export const updateUserRoles = put<Fields<'userId' | 'roleIds' | 'type'>>(
  'erp-system/v1/users/{userId}/roles',
  form,
)
export const updateUserStore = put<Fields<'userId' | 'regionIds' | 'storeIds' | 'type'>>(
  'erp-system/v1/users/{userId}/stores',
)
export const getUserStore = get<Fields<'userId'>>('erp-system/v1/users/{userId}/stores')
export const getRegionList = get<Fields<'pageNum' | 'pageSize' | 'keywords'>>(
  'erp-system/v1/regions/app/page',
  form,
)
export const addRegion = post<object>('erp-system/v1/regions')
export const getRegionDetailForm = get<Fields<'id'>>('erp-system/v1/regions/{id}/form', form)
export const updateRegion = put<Fields<'id'>>('erp-system/v1/regions/{id}')
export const delRegion = del<Fields<'ids'>>('erp-system/v1/regions/{ids}', form)
export const getManageableStoreInfo = get<Fields<'id'>>('erp-system/v1/users/{id}/manageableStoreInfo', form)
export const getStoreListPage = get<Fields<'pageNum' | 'pageSize' | 'keywords'>>(
  'erp-system/v1/stores/app/page',
  form,
)
export const getRegionExists = get<object>('erp-system/v1/regions/exists', form)
export const addStoreInfo = post<object>('erp-system/v1/stores')
export const updateStoreInfo = put<Fields<'id'>>('erp-system/v1/stores/{id}')
export const getStoreInfo = get<Fields<'id'>>('erp-system/v1/stores/{id}', form)
export const delStoreInfo = del<Fields<'ids'>>('erp-system/v1/stores/{ids}', form)
export const updateStoreStatus = put<Fields<'id' | 'status'>>('erp-system/v1/stores/{id}/status', form)
export const sendResetPasswordVerifyCode = post<Fields<'phoneNumber'>>(
  'erp-system/v1/users/sendResetPasswordVerifyCode',
  form,
)
export const resetPassword = put<Fields<'password' | 'phoneNumber' | 'verifyCode'>>(
  'erp-system/v1/users/resetPassword',
)
