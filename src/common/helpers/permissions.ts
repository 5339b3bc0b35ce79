import { hostInfo, type AndroidPermission } from '@/host'
import { startRequestPermissions } from './appHandle'

const isAndroidFrom = (apiLevel: number) => (hostInfo.apiLevel ?? 0) >= apiLevel

/** What Android asks for before pictures and videos are picked, by its version. */
export function getStoragePermissions(): AndroidPermission[] {
  if (isAndroidFrom(33))
    return ['android.permission.READ_MEDIA_IMAGES', 'android.permission.READ_MEDIA_VIDEO']
  const reading = 'android.permission.READ_EXTERNAL_STORAGE'
  return isAndroidFrom(29) ? [reading] : [reading, 'android.permission.WRITE_EXTERNAL_STORAGE']
}

/** Whether files may be saved on the phone: since Android 10 without asking. */
export async function requestSavePermission(intro = '用于保存图片'): Promise<boolean> {
  if (isAndroidFrom(29)) return true
  return (await startRequestPermissions({ intro, permissions: getStoragePermissions() })).result === 1
}
