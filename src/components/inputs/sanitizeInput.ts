/**
 * What a text field takes: any text, a number plate, a whole number, an amount with two decimals, a number with any (a
 * price in 万), a mobile number, or bare digits (an account).
 */
export type TextKind = 'text' | 'plate' | 'integer' | 'decimal' | 'number' | 'phone' | 'digits'

export const inputModes: Record<TextKind, 'text' | 'decimal' | 'numeric'> = {
  text: 'text',
  plate: 'text',
  integer: 'numeric',
  decimal: 'decimal',
  number: 'decimal',
  phone: 'numeric',
  digits: 'numeric',
}

/**
 * The text that a field holds after the user has typed up to the caret: without what can't belong to it. What stands
 * behind the caret stays, what is typed gets the room that is left. A whole number ends at its point, which stays as long
 * as the field is typed in: digits behind it must not join those before, or "12.5" is 125.
 */
export function sanitizeInput(kind: TextKind, typed: string, max = Infinity, caret = typed.length): string {
  if (kind === 'text') return typed
  let ahead = cleaned(kind, typed.slice(0, caret))
  // Address books write the country before the number.
  if (kind === 'phone') ahead = ahead.replace(/^(00)?86(?=1)/, '')
  const behind = cleaned(kind, typed.slice(caret))
  if (behind.includes('.')) ahead = ahead.replace('.', '')
  const point = ahead.indexOf('.')
  const end = point < 0 ? max : Math.min(max, point + 1 + (decimals[kind] ?? Infinity))
  return ahead.slice(0, Math.max(end - behind.length, point, 0)) + behind
}

const decimals: Partial<Record<TextKind, number>> = { integer: 0, decimal: 2 }

function cleaned(kind: TextKind, typed: string): string {
  // Full-width letters and digits of a Chinese keyboard are the same ones, and so are its points.
  const text = typed.normalize('NFKC')
  // Plates are written "浙A·7K628", with any of a dozen dots, or with a blank.
  if (kind === 'plate') return text.toUpperCase().replace(/[^\p{L}\p{N}]/gu, '')
  if (kind === 'digits' || kind === 'phone') return text.replace(/\D/g, '')
  // Of "5-8万" the 5: only blanks and separators stand within a number.
  const [digits = ''] = /\d[\d.]*|\.[\d.]*/.exec(text.replace(/[。·]/g, '.').replace(/[\s,']/g, '')) ?? []
  const [whole = '', ...rest] = digits.split('.')
  return rest.length ? `${whole}.${rest.join('')}` : whole
}

/** The same for the field of an input event; what it shows is put right, and the caret keeps its place. */
export function readSanitizedInput(event: Event, kind: TextKind, max?: number): string {
  const input = event.target as HTMLInputElement
  const { isComposing, inputType } = event as InputEvent
  // An input method that still composes its characters must not be disturbed. iOS before 16.4 tells it by the type alone.
  if (isComposing || inputType === 'insertCompositionText') return input.value
  const text = sanitizeInput(kind, input.value, max, input.selectionEnd!)
  if (input.value !== text) {
    const behindCaret = input.value.length - input.selectionEnd!
    input.value = text
    input.selectionStart = input.selectionEnd = text.length - behindCaret
  }
  return text
}
