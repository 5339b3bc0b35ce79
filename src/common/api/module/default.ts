import type { TreeNode } from '@/common/api/types/common'
import type { DictionaryItem } from '@/common/api/types/configManage'
import { del, form, get, pathOnly, post, scopeOnly, silent } from '../endpoint'
import { requestPost } from '../request'
import type { By } from '../types/common'
import type { SignIn, Token } from '../types/default'

/** Everything travels in the query. Account and password arrive encoded; the phone's token does not. */
export const erpAuthOauthToken = (params: SignIn) => {
  const query = Object.entries(params).map(
    ([name, value]) => `${name}=${name === 'loginToken' ? encodeURIComponent(value) : value}`,
  )
  return requestPost<Token>(`erp-auth/oauth/token?${query.join('&')}`)
}
export const logout = del('erp-auth/oauth/logout', pathOnly)
/** Confirms the sign-in to the PC console whose code was scanned. */
export const generateByCode = post<{ code: string }>('erp-auth/token/generateByCode', form)
export const generateBySwitchTenant = post<By<'tenantId'>, Token>(
  'erp-auth/token/generateBySwitchTenant',
  form,
)

export const getStoreList = get<void, TreeNode[]>('erp-system/v1/stores/getManageStoreList', silent)
export const getGroupStoreList = get<void, TreeNode[]>('erp-system/v1/stores/getGroupStores', silent)
export const getByGroupCode = get<void, DictionaryItem[]>(
  'erp-manage-config/configDictionary/getByGroupCode',
  scopeOnly,
)
