/** Whether a field has no value. Spaces and an empty list count as no value, 0 doesn't. */
export const isBlank = (value: unknown) => !String(value ?? '').trim()
/** Whether a value can't be read as a number, such as an empty field or a single ".". */
export const isNotNumeric = (value: unknown) => isBlank(value) || Number.isNaN(Number(value))
/** Converts 元 to 分, or a percentage to hundredths of a percent. Whole numbers are added without rounding errors. */
export const toHundredths = (value: unknown) => Math.round(Number(value) * 100)
/** Adds amounts in 元, exact to the cent. A missing amount counts as 0. */
export function sum(...amounts: unknown[]): number {
  const validAmounts = amounts.filter(amount => !isNotNumeric(amount))
  const totalCents = validAmounts.reduce<number>((total, amount) => total + toHundredths(amount), 0)
  return totalCents / 100
}
