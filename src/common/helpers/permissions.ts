import { hostInfo, type AndroidPermission } from '@/host'
import { startRequestPermissions } from './appHandle'
import { PermissionResult } from './permissionResult'

/** Whether the phone runs Android with this API level or a higher one. */
const isAndroidFrom = (apiLevel: number) => (hostInfo.apiLevel ?? 0) >= apiLevel

/**
 * Returns the permissions that the app needs to read photos and videos. They depend on the Android version: API level
 * 29 is Android 10, and 33 is Android 13.
 */
export function getStoragePermissions(): AndroidPermission[] {
  if (isAndroidFrom(33))
    return ['android.permission.READ_MEDIA_IMAGES', 'android.permission.READ_MEDIA_VIDEO']
  const readPermission = 'android.permission.READ_EXTERNAL_STORAGE'
  return isAndroidFrom(29) ? [readPermission] : [readPermission, 'android.permission.WRITE_EXTERNAL_STORAGE']
}

/** Requests the permission to save files on the phone. Returns whether the app has it. Android 10 and later need none. */
export async function requestSavePermission(intro = '用于保存图片'): Promise<boolean> {
  if (isAndroidFrom(29)) return true
  const { result } = await startRequestPermissions({ intro, permissions: getStoragePermissions() })
  return result === PermissionResult.granted
}
