import { hostInfo } from '@/host'

/** What Android asks for before files and pictures are read or written, by its version. */
export function storagePermissions(): string[] {
  const names =
    (hostInfo.apiLevel ?? 0) >= 33
      ? ['READ_MEDIA_AUDIO', 'READ_MEDIA_IMAGES', 'READ_MEDIA_VIDEO']
      : ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE']
  return names.map(name => `android.permission.${name}`)
}
