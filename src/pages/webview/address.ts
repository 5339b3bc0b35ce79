/**
 * The address to load. Links of the service arrive encoded once more than a query needs; escapes of
 * characters that structure an address stay, lest a signed one be damaged.
 */
export function pageAddress(url = ''): string {
  try {
    return decodeURI(url)
  } catch {
    return url
  }
}
