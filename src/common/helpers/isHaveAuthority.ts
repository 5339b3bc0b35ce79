import { useUserInfoStore } from '@/store/userInfo'

/** Whether the signed-in user holds a permission code. */
export function isHaveAuthority(code: string): boolean {
  const { roles, perms } = useUserInfoStore().userInfo
  if (!roles) return false
  if (roles.includes('ROOT') || roles.includes('PT_ADMIN')) return true
  return !!code && !!perms?.includes(code)
}
