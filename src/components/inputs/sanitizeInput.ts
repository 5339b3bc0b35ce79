/**
 * What the user can enter in a text field. `plate` is a license plate, `integer` a whole number, `decimal` an amount
 * with up to two decimals, `number` a number with any decimals (such as a price in 万), `phone` a mobile number, and
 * `digits` the number of a bank account or card.
 */
export type TextKind = 'text' | 'plate' | 'integer' | 'decimal' | 'number' | 'phone' | 'digits'

/** The keyboard that the phone shows for each kind of text field. */
export const inputModes: Record<TextKind, 'text' | 'decimal' | 'numeric'> = {
  text: 'text',
  plate: 'text',
  integer: 'numeric',
  decimal: 'decimal',
  number: 'decimal',
  phone: 'numeric',
  digits: 'numeric',
}

const maxDecimals: Partial<Record<TextKind, number>> = { integer: 0, decimal: 2 }

/**
 * Removes the characters that a text field of this kind doesn't accept, and shortens the text to `maxLength`. Only the
 * text before the caret is shortened, because the user has just entered it.
 *
 * An integer field accepts a decimal point, but no digits after it. If the field removed the point immediately, a user
 * who types "12.5" would get 125.
 */
export function sanitizeInput(
  kind: TextKind,
  text: string,
  maxLength = Infinity,
  caret = text.length,
): string {
  if (kind === 'text') return text
  const afterCaret = removeInvalidCharacters(kind, text.slice(caret))
  let beforeCaret = removeInvalidCharacters(kind, text.slice(0, caret))
  // Numbers from an address book may begin with the country code of China.
  if (kind === 'phone') beforeCaret = beforeCaret.replace(/^(00)?86(?=1)/, '')
  // A number has only one decimal point. If it is after the caret, the user can't enter another one before the caret.
  if (afterCaret.includes('.')) beforeCaret = beforeCaret.replace('.', '')
  beforeCaret = removeExtraDecimals(kind, beforeCaret, afterCaret.length)
  const maxLengthBeforeCaret = Math.max(maxLength - afterCaret.length, 0)
  return beforeCaret.slice(0, maxLengthBeforeCaret) + afterCaret
}

/**
 * Shortens the text before the caret, so that the whole number doesn't have too many decimals. If the user types a
 * decimal point into a number, the digits after the caret become decimals. If these are too many, the point is removed
 * again: a point after the 5 of "50000" doesn't change the number.
 */
function removeExtraDecimals(kind: TextKind, beforeCaret: string, digitCountAfterCaret: number): string {
  const pointIndex = beforeCaret.indexOf('.')
  if (pointIndex < 0) return beforeCaret
  const maxNumberLength = pointIndex + 1 + (maxDecimals[kind] ?? Infinity)
  const maxLengthBeforeCaret = maxNumberLength - digitCountAfterCaret
  const integerPartLength = pointIndex
  return beforeCaret.slice(0, Math.max(maxLengthBeforeCaret, integerPartLength))
}

/** Removes the characters that a text field of this kind doesn't accept. */
function removeInvalidCharacters(kind: TextKind, input: string): string {
  // Chinese keyboards can enter full-width letters, digits and points. `normalize` converts them to ordinary ones.
  const text = input.normalize('NFKC')
  // License plates are often written with a dot or a space: "浙A·7K628". There are a dozen different dots.
  if (kind === 'plate') return text.toUpperCase().replace(/[^\p{L}\p{N}]/gu, '')
  if (kind === 'digits' || kind === 'phone') return text.replace(/\D/g, '')
  return extractNumber(text)
}

/** Returns the first number of a text: "约5-8万" gives "5", and "1,200.50元" gives "1200.50". Keeps one decimal point. */
function extractNumber(text: string): string {
  const withoutSeparators = text.replace(/[。·]/g, '.').replace(/[\s,']/g, '')
  const [number = ''] = /\d[\d.]*|\.[\d.]*/.exec(withoutSeparators) ?? []
  const [integerPart = '', ...decimalParts] = number.split('.')
  return decimalParts.length ? `${integerPart}.${decimalParts.join('')}` : integerPart
}

/**
 * Returns what the user has entered in a field, without characters that this kind of field doesn't accept. Also removes
 * these characters from the field itself.
 */
export function readSanitizedInput(event: Event, kind: TextKind, maxLength?: number): string {
  const input = event.target as HTMLInputElement
  const { isComposing, inputType } = event as InputEvent
  // While an input method is composing characters (such as pinyin), the text must not change. iOS before 16.4 doesn't
  // set `isComposing`, only the type.
  if (isComposing || inputType === 'insertCompositionText') return input.value
  const text = sanitizeInput(kind, input.value, maxLength, input.selectionEnd!)
  if (input.value !== text) replaceTextBeforeCaret(input, text)
  return text
}

/** Shows another text in a field. The text after the caret is the same as before, so the caret stays in front of it. */
function replaceTextBeforeCaret(input: HTMLInputElement, text: string) {
  const lengthAfterCaret = input.value.length - input.selectionEnd!
  const caret = text.length - lengthAfterCaret
  input.value = text
  input.selectionEnd = caret
  input.selectionStart = caret
}
