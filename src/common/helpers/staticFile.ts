import { settings } from '@/settings'

/** The address of a shipped icon or picture; a full address stays as it is. */
export function getStaticFilePath(path: string): string {
  return path.includes('http') ? path : `${settings.staticUrl}erp-saas-manage-static/app-static/${path}`
}
