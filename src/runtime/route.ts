/** A button of the title bar. Screens refer to a button by its index. Hidden buttons count, too. */
export interface TitleButton {
  text?: string
  icon?: 'add' | 'search' | 'share' | 'menu'
  fontSize?: string
  fontWeight?: 'bold'
  color?: string
  /** "0" hides the button until the screen sets another width. */
  width?: string
  float?: 'left'
  type?: 'close'
  /** Shows an arrow after the text, because the button opens a selection. */
  select?: boolean
  background?: string
}

export interface TitleBar {
  buttons?: TitleButton[]
  splitLine?: { color: string; height: string }
  titleAlign?: 'left'
  backButton?: { title?: string; background?: string }
  autoBackButton?: boolean
  /** The bar is above the content. "transparent" becomes opaque when the user scrolls, "float" stays transparent. */
  type?: 'transparent' | 'float'
  backgroundColor?: string
  searchInput?: { backgroundColor: string; borderRadius: string; placeholder: string; autoFocus: boolean }
}

/** The settings of a screen in the route table: title, title bar, colors and animation. */
export interface PageWindow {
  navigationBarTitleText: string
  enablePullDownRefresh?: boolean
  pullToRefresh?: { offset: string }
  /** The screen shows its own header instead of the title bar. */
  navigationStyle?: 'custom'
  navigationBarBackgroundColor?: string
  navigationBarTextStyle?: 'white' | 'black'
  backgroundColor?: string
  animationType?: 'slide-in-right' | 'slide-in-left' | 'slide-in-bottom' | 'fade-in' | 'none'
  animationDuration?: number
  titleNView?: false | TitleBar
}

export interface RouteEntry {
  /**
   * Unique, and the path of the screen's file in `src`: "/manageCar/carList/carList" is
   * `manageCar/carList/carList.vue`.
   */
  path: string
  meta: { isTabBar?: true }
  window: PageWindow
}

export type Query = Readonly<Record<string, string>>
export type QueryInput = Record<string, unknown>

/**
 * Splits a URL into path and query, and decodes the query once. Relative URLs such as "./b" and "../c/d" start at the
 * folder of the screen `basePath`.
 */
export function parseUrl(url: string, basePath = '/'): { path: string; query: Query } {
  const [path = '', search = ''] = splitAtFirst(url, '?')
  return { path: toAbsolutePath(path, basePath), query: parseQuery(search) }
}

/** Completes a relative path: "../c/d" becomes "/x/c/d" if `basePath` is "/x/a/b". */
function toAbsolutePath(path: string, basePath: string): string {
  const baseFolder = path.startsWith('/') ? [] : basePath.split('/').slice(0, -1)
  const parts: string[] = []
  for (const part of [...baseFolder, ...path.split('/')]) {
    if (part === '..') parts.pop()
    else if (part && part !== '.') parts.push(part)
  }
  return '/' + parts.join('/')
}

/** Decodes a query such as "id=5&type=car" to an object. */
function parseQuery(search: string): Query {
  const query: Record<string, string> = {}
  for (const pair of search.split('&').filter(Boolean)) {
    const [name = '', value = ''] = splitAtFirst(pair, '=')
    query[decodeOrKeep(name)] = decodeOrKeep(value)
  }
  return query
}

/** Converts the values that are passed to a screen to texts. Objects become JSON; null and undefined are left out. */
export function toQuery(query: QueryInput): Query {
  const textQuery: Record<string, string> = {}
  for (const [name, value] of Object.entries(query)) {
    if (value === null || value === undefined) continue
    textQuery[name] = typeof value === 'object' ? JSON.stringify(value) : String(value)
  }
  return textQuery
}

/**
 * Decodes a part of a URL. Returns it unchanged if it is not encoded correctly, for example because of a single "%".
 */
function decodeOrKeep(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Splits a text at the first separator: "a=b=c" becomes "a" and "b=c". */
function splitAtFirst(text: string, separator: string): string[] {
  const index = text.indexOf(separator)
  return index < 0 ? [text] : [text.slice(0, index), text.slice(index + 1)]
}
