import { hostInfo, type AndroidPermission } from '@/host'
import { startRequestPermissions } from './appHandle'

/** What Android asks for before files and pictures are read or written, by its version. */
export function storagePermissions(): AndroidPermission[] {
  const names =
    (hostInfo.apiLevel ?? 0) >= 33
      ? (['READ_MEDIA_AUDIO', 'READ_MEDIA_IMAGES', 'READ_MEDIA_VIDEO'] as const)
      : (['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE'] as const)
  return names.map(name => `android.permission.${name}` as const)
}

/** Whether pictures may be put into the phone's album; the user is asked when it is not yet settled. */
export async function mayUseAlbum(): Promise<boolean> {
  const asked = { intro: '用于保存图片', permissions: storagePermissions() }
  return (await startRequestPermissions(asked)).result === 1
}
