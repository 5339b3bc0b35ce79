/*
 * Finds the icon for the device in a login record.
 */
import type { UserLoginRecord } from '@/common/api/types/system'
import { getStaticFilePath } from '@/common/helpers/staticFile'

const iconsByDeviceType: Record<string, string> = {
  android: 'app-icon/center/003.png',
  ios: 'app-icon/center/004.png',
  pc: 'app-icon/center/005.png',
}

export function getDeviceIcon({ deviceType }: UserLoginRecord): string | undefined {
  const icon = iconsByDeviceType[deviceType]
  // The lookup is case-sensitive. An unknown type returns undefined without asking for a path.
  return icon && getStaticFilePath(icon)
}
