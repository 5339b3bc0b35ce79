declare module '@/runtime' {
  interface AppEvents {
    /** The institution was edited or has applied for its certification. */
    onRefreshInstitutionInfo: []
  }
}

export const institutionEvents = ['onRefreshInstitutionInfo'] as const
