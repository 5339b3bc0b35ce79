/** Formats a number of bytes, for example as "1.5KB". Further decimals are cut off, not rounded. */
export function formatFileSize(bytes: number): string {
  const toTwoDecimals = (size: number) => Math.floor(size * 100) / 100
  if (bytes < 1024) return `${bytes}B`
  if (bytes < 1024 ** 2) return `${toTwoDecimals(bytes / 1024)}KB`
  return `${toTwoDecimals(bytes / 1024 ** 2)}M`
}
