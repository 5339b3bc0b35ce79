import type { TreeNode } from '@/common/api/types/common'

declare module '@/runtime' {
  interface AppEvents {
    /** The institution was edited or has applied for its certification. */
    onRefreshInstitutionInfo: []
    onRefreshStaff: []
    onRefreshStaffDetail: []
    // Spelt like this by all who send and hear them.
    onRefresStoreList: []
    onRefresStoreDetail: []
    onRefreshRegion: []
    /** The regions that were chosen for a member of staff to manage. */
    onSelectRegionBack: [regions: TreeNode[]]
  }
}

export const institutionEvents = ['onRefreshInstitutionInfo'] as const
