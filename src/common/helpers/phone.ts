import { host } from '@/host'
import { startRequestPermissions } from './appHandle'
import { PermissionResult } from './permissionResult'

/** Opens the phone's dialer with a number, if the user allows phone calls. */
export async function callPhone(phone: string): Promise<void> {
  const permissions = ['android.permission.CALL_PHONE'] as const
  const { result } = await startRequestPermissions({ intro: '用于拨打电话', permissions })
  if (result === PermissionResult.granted) await host.dial({ phone })
}
