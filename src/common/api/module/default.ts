import { del, form, get, pathOnly, post, silent, type Fields } from '../endpoint'

export const erpAuthOauthToken = post<Fields<'query'>>('erp-auth/oauth/token?{query}')
export const getStoreList = get<object>('erp-system/v1/stores/getManageStoreList', silent)
export const getGroupStoreList = get<object>('erp-system/v1/stores/getGroupStores', silent)
export const getByGroupCode = get<object>('erp-manage-config/configDictionary/getByGroupCode')
export const logout = del<void>('erp-auth/oauth/logout', pathOnly)
export const generateByCode = post<Fields<'code'>>('erp-auth/token/generateByCode', form)
export const generateBySwitchTenant = post<Fields<'tenantId'>>('erp-auth/token/generateBySwitchTenant', form)
