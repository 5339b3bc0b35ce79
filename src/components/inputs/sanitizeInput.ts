/**
 * What a text field accepts: `plate` is a license plate, `integer` a whole number, `decimal` an amount with up to two
 * decimals, `number` a number with any decimals (such as a price in 万), `phone` a mobile number, and `digits` the
 * number of an account or a card.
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
 * Removes what a text field of this kind doesn't accept, and shortens the text to `maxLength`. Only the text before the
 * caret is shortened, because the user has just entered it there.
 *
 * An integer keeps its decimal point while the user is typing, but no digits after the point. Without the point, the
 * next digit would join the number: "12.5" would become 125.
 */
export function sanitizeInput(
  kind: TextKind,
  text: string,
  maxLength = Infinity,
  caret = text.length,
): string {
  if (kind === 'text') return text
  let beforeCaret = removeInvalidCharacters(kind, text.slice(0, caret))
  // Numbers from an address book may begin with the country code of China.
  if (kind === 'phone') beforeCaret = beforeCaret.replace(/^(00)?86(?=1)/, '')
  const afterCaret = removeInvalidCharacters(kind, text.slice(caret))
  // A number has only one decimal point. If it is after the caret, the user can't enter another one before it.
  if (afterCaret.includes('.')) beforeCaret = beforeCaret.replace('.', '')
  beforeCaret = removeExtraDecimals(kind, beforeCaret, afterCaret.length)
  const spaceBeforeCaret = Math.max(maxLength - afterCaret.length, 0)
  return beforeCaret.slice(0, spaceBeforeCaret) + afterCaret
}

/**
 * Removes the decimals that a number of this kind may not have, but only before the caret, where the user is typing.
 * If the user types a point into the middle of a number, the digits after the caret become decimals. If these are too
 * many, the point is removed instead: a point after the 5 of "50000" doesn't change the number.
 */
function removeExtraDecimals(kind: TextKind, beforeCaret: string, digitsAfterCaret: number): string {
  const pointIndex = beforeCaret.indexOf('.')
  if (pointIndex < 0) return beforeCaret
  const lengthWithDecimals = pointIndex + 1 + (maxDecimals[kind] ?? Infinity)
  return beforeCaret.slice(0, Math.max(lengthWithDecimals - digitsAfterCaret, pointIndex))
}

/** Removes the characters that a text field of this kind doesn't accept. A number keeps its first decimal point. */
function removeInvalidCharacters(kind: TextKind, input: string): string {
  // Chinese keyboards can enter full-width letters, digits and points. This makes them ordinary ones.
  const text = input.normalize('NFKC')
  // License plates are often written with a dot or a space: "浙A·7K628". There are a dozen different dots.
  if (kind === 'plate') return text.toUpperCase().replace(/[^\p{L}\p{N}]/gu, '')
  if (kind === 'digits' || kind === 'phone') return text.replace(/\D/g, '')
  // Keeps the first number only: "5-8万" gives 5. A number may contain spaces and thousands separators.
  const withoutSeparators = text.replace(/[。·]/g, '.').replace(/[\s,']/g, '')
  const [number = ''] = /\d[\d.]*|\.[\d.]*/.exec(withoutSeparators) ?? []
  const [integerPart = '', ...decimalParts] = number.split('.')
  return decimalParts.length ? `${integerPart}.${decimalParts.join('')}` : integerPart
}

/**
 * Returns the sanitized text of the field that has sent an input event. Also corrects the text in the field itself, and
 * keeps the caret at its place.
 */
export function readSanitizedInput(event: Event, kind: TextKind, maxLength?: number): string {
  const input = event.target as HTMLInputElement
  const { isComposing, inputType } = event as InputEvent
  // While an input method is composing characters (such as pinyin), the text must not change. iOS before 16.4 doesn't
  // set `isComposing`, only the type.
  if (isComposing || inputType === 'insertCompositionText') return input.value
  const text = sanitizeInput(kind, input.value, maxLength, input.selectionEnd!)
  if (input.value !== text) {
    const lengthAfterCaret = input.value.length - input.selectionEnd!
    const caret = text.length - lengthAfterCaret
    input.value = text
    input.selectionEnd = caret
    input.selectionStart = caret
  }
  return text
}
