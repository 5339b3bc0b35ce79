import type { TreeNode } from '@/common/api/types/common'
import type { DictionaryItem } from '@/common/api/types/configManage'
import { del, asForm, get, pathOnly, post, scopeOnly, hideLoading } from '../endpoint'
import { requestPost } from '../request'
import type { IdFields } from '../types/common'
import type { SignIn, Token } from '../types/default'

/**
 * Signs the user in. All parameters are sent in the query. Only `loginToken` is URL-encoded by this function: callers
 * have already encoded the account and the password.
 */
export const erpAuthOauthToken = (params: SignIn) => {
  const fields = Object.entries(params).map(([name, value]) => {
    const encodedValue = name === 'loginToken' ? encodeURIComponent(value) : value
    return `${name}=${encodedValue}`
  })
  return requestPost<Token>(`erp-auth/oauth/token?${fields.join('&')}`)
}
export const logout = del('erp-auth/oauth/logout', pathOnly)
/** Signs the user in to the web console on a PC. `code` is from the QR code that the user has scanned there. */
export const generateByCode = post<{ code: string }>('erp-auth/token/generateByCode', asForm)
export const generateBySwitchTenant = post<IdFields<'tenantId'>, Token>(
  'erp-auth/token/generateBySwitchTenant',
  asForm,
)

export const getStoreList = get<void, TreeNode[]>('erp-system/v1/stores/getManageStoreList', hideLoading)
export const getGroupStoreList = get<void, TreeNode[]>('erp-system/v1/stores/getGroupStores', hideLoading)
export const getByGroupCode = get<void, DictionaryItem[]>(
  'erp-manage-config/configDictionary/getByGroupCode',
  scopeOnly,
)
