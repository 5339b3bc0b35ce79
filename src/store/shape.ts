/** Returns the value if it is a list, otherwise an empty list, because damaged data could break a screen. */
export const ensureArray = <Row>(value: unknown): Row[] => (Array.isArray(value) ? value : [])

/** Returns the value if it is an object, otherwise an empty object, because damaged data could break a screen. */
export const ensureObject = <Fields extends object>(value: unknown): Partial<Fields> =>
  value && typeof value === 'object' && !Array.isArray(value) ? value : {}
