/**
 * What a text field takes: any text, a number plate, a whole number, an amount with two decimals, a number with any (a
 * price in 万), a mobile number, or bare digits (an account).
 */
export type TextKind = 'text' | 'plate' | 'whole' | 'decimal' | 'number' | 'phone' | 'digits'

export const keypads: Record<TextKind, 'text' | 'decimal' | 'numeric'> = {
  text: 'text',
  plate: 'text',
  whole: 'numeric',
  decimal: 'decimal',
  number: 'decimal',
  phone: 'numeric',
  digits: 'numeric',
}

/**
 * The text that a field holds after the user has changed it: without what can't belong to it. A whole number ends at its
 * point, which stays as long as the field is typed in: digits behind it must not join those before, or "12.5" is 125.
 */
export function typedText(kind: TextKind, typed: string, max = Infinity): string {
  if (kind === 'text') return typed
  // Full-width letters and digits of a Chinese keyboard are the same ones.
  return cleaned(kind, typed.normalize('NFKC')).slice(0, max)
}

const decimals: Partial<Record<TextKind, number>> = { whole: 0, decimal: 2 }

function cleaned(kind: TextKind, text: string): string {
  // Plates are written "浙A·7K628", with any of a dozen dots, or with a blank.
  if (kind === 'plate') return text.toUpperCase().replace(/[^\p{L}\p{N}]/gu, '')
  const digits = text.replace(/\D/g, '')
  if (kind === 'digits') return digits
  // Address books write the country before the number.
  if (kind === 'phone') return digits.replace(/^86(?=1)/, '')
  const [whole = '', ...rest] = text.replace(/[^\d.]/g, '').split('.')
  if (!rest.length) return whole
  return `${whole}.${rest.join('').slice(0, decimals[kind])}`
}

/** The same for the field of an input event; what it shows is put right, and the caret keeps its place. */
export function takeTyped(event: Event, kind: TextKind, max?: number): string {
  const input = event.target as HTMLInputElement
  // An input method that still composes its characters must not be disturbed.
  if ((event as InputEvent).isComposing) return input.value
  const text = typedText(kind, input.value, max)
  if (input.value !== text) {
    const behindCaret = input.value.length - input.selectionEnd!
    input.value = text
    input.selectionStart = input.selectionEnd = text.length - behindCaret
  }
  return text
}
