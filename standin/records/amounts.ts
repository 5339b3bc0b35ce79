/** Exact to the cent. */
export const sum = (amounts: unknown[]) =>
  amounts.reduce<number>((total, amount) => total + Math.round(Number(amount || 0) * 100), 0) / 100

export const toWan = (amount: unknown) => Number(amount || 0) / 10000
