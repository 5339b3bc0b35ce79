/** Adds amounts in 元. Calculates in cents, because adding decimal fractions isn't exact. */
export const sum = (amounts: unknown[]) =>
  amounts.reduce<number>((total, amount) => total + Math.round(Number(amount || 0) * 100), 0) / 100

/** Converts an amount from 元 to 万元. */
export const toWan = (amount: unknown) => Number(amount || 0) / 10000
