export interface TextPart {
  text: string
  isHighlighted?: boolean
}

/**
 * Splits a text into parts, so that a screen can highlight the keywords in it. Upper and lower case must match. Where
 * keywords overlap, only the first one is highlighted.
 */
export function highlightKeywords(text: string, keywords: string[]): TextPart[] {
  let parts: TextPart[] = [{ text }]
  for (const keyword of keywords.filter(Boolean)) {
    parts = parts.flatMap(part => (part.isHighlighted ? [part] : splitAtKeyword(part.text, keyword)))
  }
  return parts.filter(part => part.text)
}

/** Splits a text wherever the keyword occurs. The keyword itself stays in the result, as highlighted parts. */
function splitAtKeyword(text: string, keyword: string): TextPart[] {
  const [textBeforeKeyword = '', ...textsAfterKeyword] = text.split(keyword)
  return [
    { text: textBeforeKeyword },
    ...textsAfterKeyword.flatMap(textAfter => [{ text: keyword, isHighlighted: true }, { text: textAfter }]),
  ]
}
