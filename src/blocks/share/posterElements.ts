import type { ExtensibleRecord } from '@/common/api/types/common'

/** A box on a poster: what it prints, and its style. */
export interface PosterElement extends ExtensibleRecord {
  /** The value that it prints; without one, the fixed text. */
  field?: string
  text?: string
  matchField?: PosterElement
  secondField?: PosterElement
  children?: PosterElement[]
  /** The user's own picture in its place. */
  photo?: string
}

const ownKeys = ['field', 'text', 'matchField', 'secondField', 'children', 'photo']
export const getElementStyle = (element: PosterElement): Record<string, string> =>
  Object.fromEntries(
    Object.entries(element as Record<string, string>).filter(([key]) => !ownKeys.includes(key)),
  )

/** The elements of a template; undefined when they can't be read. */
export function parseElements({ locationJson }: { locationJson?: string }): PosterElement[] | undefined {
  if (!locationJson) return []
  try {
    const elements: unknown = JSON.parse(locationJson)
    return Array.isArray(elements) ? elements : undefined
  } catch {
    return undefined
  }
}
