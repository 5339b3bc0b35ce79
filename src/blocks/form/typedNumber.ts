/** What a text field takes: any text, a whole number, an amount with two decimals, or bare digits (a phone, an account). */
export type TextKind = 'text' | 'whole' | 'decimal' | 'digits'

export const keypads: Record<TextKind, 'text' | 'decimal' | 'numeric'> = {
  text: 'text',
  whole: 'numeric',
  decimal: 'decimal',
  digits: 'numeric',
}

/**
 * The text that a field holds after the user has changed it. A typed point is ignored in a whole number; one
 * that arrives with a pasted text ends it, so that "12.5" becomes 12 and never 125.
 */
export function typedText(kind: TextKind, text: string, before: string): string {
  if (kind === 'text') return text
  if (kind === 'digits') return text.replace(/\D/g, '')
  const clean = text.replace(/[^\d.]/g, '')
  const [whole = '', ...rest] = clean.split('.')
  if (!rest.length) return clean
  if (kind === 'decimal') return `${whole}.${rest.join('').slice(0, 2)}`
  return clean.replaceAll('.', '') === before ? before : whole
}
