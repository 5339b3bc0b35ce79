/** The `result` of `startRequestPermissions`. Any other value means that the user has not granted all permissions. */
export const PermissionResult = { granted: 1 } as const
