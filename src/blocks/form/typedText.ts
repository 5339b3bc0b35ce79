/**
 * What a text field takes: any text, a number plate, a whole number, an amount with two decimals, a mobile number, or
 * bare digits (an account).
 */
export type TextKind = 'text' | 'plate' | 'whole' | 'decimal' | 'phone' | 'digits'

export const keypads: Record<TextKind, 'text' | 'decimal' | 'numeric'> = {
  text: 'text',
  plate: 'text',
  whole: 'numeric',
  decimal: 'decimal',
  phone: 'numeric',
  digits: 'numeric',
}

/**
 * The text that a field holds after the user has changed it: without what can't belong to it. A typed point is ignored
 * in a whole number; one that arrives with a pasted text ends it, so that "12.5" becomes 12 and never 125.
 */
export function typedText(kind: TextKind, typed: string, before: string, max = Infinity): string {
  if (kind === 'text') return typed
  // Full-width letters and digits of a Chinese keyboard are the same ones.
  return cleaned(kind, typed.normalize('NFKC'), before).slice(0, max)
}

function cleaned(kind: TextKind, text: string, before: string): string {
  // Plates are written "浙A·7K628", with any of a dozen dots, or with a blank.
  if (kind === 'plate') return text.toUpperCase().replace(/[^\p{L}\p{N}]/gu, '')
  const digits = text.replace(/\D/g, '')
  if (kind === 'digits') return digits
  // Address books write the country before the number.
  if (kind === 'phone') return digits.replace(/^86(?=1)/, '')
  const clean = text.replace(/[^\d.]/g, '')
  const [whole = '', ...rest] = clean.split('.')
  if (!rest.length) return clean
  if (kind === 'decimal') return `${whole}.${rest.join('').slice(0, 2)}`
  return digits === before ? before : whole
}
