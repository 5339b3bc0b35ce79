import type { TreeNode } from '@/common/api/types/common'

declare module '@/runtime' {
  interface AppEvents {
    /** The user has edited the institution, or has requested its certification. */
    onRefreshInstitutionInfo: []
    onRefreshStaff: []
    onRefreshStaffDetail: []
    // "Refres" is misspelled, but all screens that emit these events or listen to them use these names.
    onRefresStoreList: []
    onRefresStoreDetail: []
    onRefreshRegion: []
    /** The user has selected the regions that a staff member manages. */
    onSelectRegionBack: [regions: TreeNode[]]
  }
}

export const institutionRefreshEvents = ['onRefreshInstitutionInfo'] as const
