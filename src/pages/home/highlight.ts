export interface TextPart {
  text: string
  isHighlighted?: boolean
}

/**
 * Splits a text into parts, so that a screen can highlight the keywords in it. Upper and lower case must match. A part
 * that one keyword has matched isn't searched for the next ones.
 */
export function highlightKeywords(text: string, keywords: string[]): TextPart[] {
  let parts: TextPart[] = [{ text }]
  for (const keyword of keywords.filter(Boolean)) {
    parts = parts.flatMap(part =>
      part.isHighlighted
        ? [part]
        : part.text
            .split(keyword)
            .flatMap((textBetween, index) => [
              ...(index ? [{ text: keyword, isHighlighted: true }] : []),
              { text: textBetween },
            ]),
    )
  }
  return parts.filter(part => part.text)
}
