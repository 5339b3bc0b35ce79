/** A whole number as it is typed: the point disappears right after the key. Never for a value that was loaded. */
export function formatUnit<Value>(value: Value): Value {
  return typeof value === 'string' ? (value.replace('.', '') as Value) : value
}

/** An amount as it is typed: what follows the second decimal is cut off. */
export function formatUnitMillion<Value>(value: Value): Value | string {
  const text = String(value ?? '')
  const point = text.indexOf('.')
  return point < 0 ? value : text.slice(0, point + 3)
}
