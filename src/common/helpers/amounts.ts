/** A point alone is no amount yet. */
export const isMissing = (value: unknown) => (value ?? '') === '' || Number.isNaN(Number(value))
/** 元 as 分, percent as hundredths of one: sums of money are reckoned in whole numbers. */
export const hundredths = (value: unknown) => Math.round(Number(value) * 100)
