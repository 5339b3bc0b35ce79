/**
 * Records hold numbers where others have texts: 1 and "1" are one value. Null and a missing field are one too, but not
 * "", which some lists offer as "all".
 */
export const looseEqual = (one: unknown, other: unknown) => String(one ?? null) === String(other ?? null)
