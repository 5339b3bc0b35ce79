import type { CSSProperties } from 'vue'

/** A text or image on a poster. Its other fields are CSS properties, such as `left` and `fontSize`. */
export interface PosterElement extends CSSProperties {
  /**
   * The field of the car or share whose value is shown. Without it `text` is shown. The server can use any field,
   * even if the types of the app don't declare it.
   */
  field?: string
  text?: string
  /** A second value that photo grids show after the price. */
  matchField?: PosterElement
  /** A second value that collages show after the first one. */
  secondField?: PosterElement
  /** Texts that are shown one after the other instead of a single value. */
  children?: PosterElement[]
  /** The URL of the photo that the user has chosen for this element. */
  photo?: string
}

/** The fields of an element that aren't CSS properties. */
const contentFields = ['field', 'text', 'matchField', 'secondField', 'children', 'photo']
/** Returns the CSS properties of an element. */
export const getElementStyle = (element: PosterElement): Record<string, string> =>
  Object.fromEntries(
    Object.entries(element as Record<string, string>).filter(([name]) => !contentFields.includes(name)),
  )

/** Returns the elements of a poster template, or undefined if its JSON is invalid. */
export function parsePosterElements(template: { locationJson?: string }): PosterElement[] | undefined {
  const { locationJson } = template
  if (!locationJson) return []
  try {
    const elements: unknown = JSON.parse(locationJson)
    return Array.isArray(elements) ? elements : undefined
  } catch {
    return undefined
  }
}
