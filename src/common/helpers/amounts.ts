/** 0 is a value; blanks and an empty list say nothing. */
export const isBlank = (value: unknown) => !String(value ?? '').trim()
/** A point alone is no amount yet. */
export const isNotNumeric = (value: unknown) => isBlank(value) || Number.isNaN(Number(value))
/** 元 as 分, percent as hundredths of one: sums of money are reckoned in whole numbers. */
export const toHundredths = (value: unknown) => Math.round(Number(value) * 100)
/** What several amounts come to, in 元; one that is missing adds nothing. */
export const sum = (...amounts: unknown[]) =>
  amounts.reduce<number>((cents, it) => cents + (isNotNumeric(it) ? 0 : toHundredths(it)), 0) / 100
