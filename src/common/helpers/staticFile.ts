import { settings } from '@/settings'

/** Returns the URL of an icon or image that the server provides for this app. A complete URL stays as it is. */
export function getStaticFilePath(path: string): string {
  return path.includes('http') ? path : `${settings.staticUrl}erp-saas-manage-static/app-static/${path}`
}
