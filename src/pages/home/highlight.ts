export interface TextPart {
  text: string
  marked?: boolean
}

/** Splits a text where the words occur in it, exactly as they are; what one word has marked the next leaves alone. */
export function highlight(text: string, words: string[]): TextPart[] {
  let parts: TextPart[] = [{ text }]
  for (const word of words.filter(Boolean)) {
    parts = parts.flatMap(part =>
      part.marked
        ? [part]
        : part.text
            .split(word)
            .flatMap((between, at) => [...(at ? [{ text: word, marked: true }] : []), { text: between }]),
    )
  }
  return parts.filter(part => part.text)
}
