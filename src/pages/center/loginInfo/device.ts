import type { UserLoginRecord } from '@/common/api/types/system'
import { getStaticFilePath } from '@/common/helpers/staticFile'

const icons: Record<string, string> = {
  android: 'app-icon/center/003.png',
  ios: 'app-icon/center/004.png',
  pc: 'app-icon/center/005.png',
}

export function deviceIcon({ deviceType }: UserLoginRecord): string | undefined {
  const icon = icons[deviceType]
  return icon && getStaticFilePath(icon)
}
