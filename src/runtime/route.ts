/** One button of a title bar. The index in its list is what a tap reports, hidden buttons counted. */
export interface TitleButton {
  text?: string
  icon?: 'add' | 'search' | 'share' | 'menu'
  fontSize?: string
  fontWeight?: 'bold'
  color?: string
  /** "0" hides the button and makes it dead until the screen gives it a width. */
  width?: string
  float?: 'left'
  type?: 'close'
  /** A drop-down mark follows the label. */
  select?: boolean
  background?: string
}

export interface TitleBar {
  buttons?: TitleButton[]
  splitLine?: { color: string; height: string }
  titleAlign?: 'left'
  backButton?: { title?: string; background?: string }
  autoBackButton?: boolean
  /** "transparent" turns opaque as the content scrolls; "float" stays see-through over it. */
  type?: 'transparent' | 'float'
  backgroundColor?: string
  searchInput?: { backgroundColor: string; borderRadius: string; placeholder: string; autoFocus: boolean }
}

export interface PageWindow {
  navigationBarTitleText: string
  enablePullDownRefresh?: boolean
  pullToRefresh?: { offset: string }
  /** The runtime draws no title bar; the screen has its own header. */
  navigationStyle?: 'custom'
  navigationBarBackgroundColor?: string
  navigationBarTextStyle?: 'white' | 'black'
  backgroundColor?: string
  animationType?: 'slide-in-right' | 'slide-in-left' | 'slide-in-bottom' | 'fade-in' | 'none'
  animationDuration?: number
  titleNView?: false | TitleBar
}

export interface RouteEntry {
  /** "/manageCar/carList/carList": unique, and the place of the screen's file below the source root. */
  path: string
  meta: { isTabBar?: true }
  window: PageWindow
}

export type Query = Readonly<Record<string, string>>
export type QueryInput = Record<string, unknown>

/** Reads "/a/b?x=1" or, from the folder of the screen `from`, "./b" and "../c/d". Values are decoded once. */
export function parseUrl(url: string, from = '/'): { path: string; query: Query } {
  const [address = '', search = ''] = split(url, '?')
  const folder = address.startsWith('/') ? [] : from.split('/').slice(0, -1)
  const path: string[] = []
  for (const part of [...folder, ...address.split('/')]) {
    if (part === '..') path.pop()
    else if (part && part !== '.') path.push(part)
  }
  const query: Record<string, string> = {}
  for (const pair of search.split('&').filter(Boolean)) {
    const [name = '', value = ''] = split(pair, '=')
    query[decoded(name)] = decoded(value)
  }
  return { path: '/' + path.join('/'), query }
}

/** Query values as the opened screen reads them: texts, records as JSON, nothing for what is absent. */
export function toQuery(query: QueryInput): Query {
  const texts: Record<string, string> = {}
  for (const [name, value] of Object.entries(query)) {
    if (value === null || value === undefined) continue
    texts[name] = typeof value === 'object' ? JSON.stringify(value) : String(value)
  }
  return texts
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function split(text: string, mark: string): string[] {
  const at = text.indexOf(mark)
  return at < 0 ? [text] : [text.slice(0, at), text.slice(at + 1)]
}
