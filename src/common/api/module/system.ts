import { post } from '../endpoint'

export interface UserLoginRecord {
  deviceType: string
  deviceName: string
  deviceUuid: string
  loginTime: string
  loginCity: string
  loginIp: string
  loginVersion: string
}

export interface PageQuery {
  pageNum: number
  pageSize: number
}

export const getUserLoginRecordList = post<
  PageQuery & { createTime: string; createUid: number },
  UserLoginRecord[]
>('erp-system/v1/userLoginRecord/pageList')
export const getUserLoginDetailRecordList = post<PageQuery & { deviceUuid: string }, UserLoginRecord[]>(
  'erp-system/v1/userLoginRecord/detailedPageList',
)
