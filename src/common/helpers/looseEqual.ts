/**
 * Whether two ids or codes are the same. 1 equals "1", because some records contain numbers and others texts. Null
 * equals undefined but not "", because "" means "all" in some lists.
 */
export const looseEqual = (first: unknown, second: unknown) =>
  String(first ?? null) === String(second ?? null)
