/** What storage or an answer holds where a list should be: anything else would break every screen that reads it. */
export const ensureArray = <Row>(value: unknown): Row[] => (Array.isArray(value) ? value : [])

/** The same for a record. */
export const ensureObject = <Fields extends object>(value: unknown): Partial<Fields> =>
  value && typeof value === 'object' && !Array.isArray(value) ? value : {}
