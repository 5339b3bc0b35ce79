/** "1.5KB": at most two decimals, cut off and not rounded. */
export function sizeText(bytes: number): string {
  const cut = (size: number) => Math.floor(size * 100) / 100
  if (bytes < 1024) return `${bytes}B`
  return bytes < 1024 ** 2 ? `${cut(bytes / 1024)}KB` : `${cut(bytes / 1024 ** 2)}M`
}
