import { isHttpUrl } from '@/host/webView'

/**
 * Returns the URL of the web page to load. Some links of the server are encoded twice, so their URL must be decoded once
 * more. Any other URL stays as it is, because decoding would damage the escaped characters in a signed URL.
 */
export function decodeWebPageUrl(url = ''): string {
  if (isHttpUrl(url)) return url
  try {
    return decodeURIComponent(url)
  } catch {
    return url
  }
}
