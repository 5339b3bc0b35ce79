/**
 * The address to load. Openers have always encoded it twice, so its own escapes are decoded once more; those of
 * characters that structure an address stay, lest a signed one be damaged.
 */
export function pageAddress(url = ''): string {
  try {
    return decodeURI(url)
  } catch {
    return url
  }
}
