import { useUserInfoStore } from '@/store/userInfo'

/** Whether the user has a permission. Administrators have all of them. */
export function isHaveAuthority(permission: string): boolean {
  const { roles, perms } = useUserInfoStore().userInfo
  if (!roles) return false
  if (roles.includes('ROOT') || roles.includes('PT_ADMIN')) return true
  return !!permission && !!perms?.includes(permission)
}
