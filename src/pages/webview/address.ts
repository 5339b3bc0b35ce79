import { isHttpUrl } from '@/host/webView'

/**
 * The address to load. Links of the service may arrive encoded once more than a query needs: those are no web address
 * yet. Any other stays as it is, lest the escapes of a signed one be damaged.
 */
export function pageAddress(url = ''): string {
  if (isHttpUrl(url)) return url
  try {
    return decodeURIComponent(url)
  } catch {
    return url
  }
}
