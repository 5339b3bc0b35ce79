/**
 * Whether two ids or codes are the same. Some records contain them as numbers, others as texts, so 1 equals "1". Null
 * equals undefined but not "", because "" means "all" in some lists.
 */
export const looseEqual = (first: unknown, second: unknown) =>
  String(first ?? null) === String(second ?? null)
