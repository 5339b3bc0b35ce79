import { del, form, get, pathOnly, post, silent } from '../endpoint'
import { requestPost } from '../request'
import type { DictionaryItem, TreeNode } from '@/store'
import type { By, OpenRecord } from '../types/common'
import type { GenerateByCodeParams, Token } from '../types/default'

/**
 * The sign-in, by encrypted account and password or by the phone's own number. Everything travels in the query;
 * account and password arrive encoded.
 */
export const erpAuthOauthToken = (
  params: { username: string; password: string } | { loginToken: string; grant_type: 'one_click' },
) => {
  const query = Object.entries(params).map(
    ([name, value]) => `${name}=${name === 'loginToken' ? encodeURIComponent(value) : value}`,
  )
  return requestPost<Token>(`erp-auth/oauth/token?${query.join('&')}`)
}
export const getStoreList = get<object, TreeNode[]>('erp-system/v1/stores/getManageStoreList', silent)
export const getGroupStoreList = get<object, TreeNode[]>('erp-system/v1/stores/getGroupStores', silent)
export const getByGroupCode = get<object, DictionaryItem[]>(
  'erp-manage-config/configDictionary/getByGroupCode',
)
export const logout = del<void, OpenRecord>('erp-auth/oauth/logout', pathOnly)
export const generateByCode = post<GenerateByCodeParams, OpenRecord>('erp-auth/token/generateByCode', form)
export const generateBySwitchTenant = post<Partial<By<'tenantId'>>, Token>(
  'erp-auth/token/generateBySwitchTenant',
  form,
)
