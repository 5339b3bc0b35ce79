import type { PageWindow, RouteEntry, TitleBar, TitleButton } from '@/runtime'

/**
 * The words in which the route tables are written. A screen is its path, its title and what sets it apart
 * from the plain window: `screen('carList/carList', '', refresh, buttons(listSelector, hidden(add), search))`.
 */
interface Part {
  meta?: RouteEntry['meta']
  window?: Partial<PageWindow>
  bar?: TitleBar
}

type Screen = (root: string) => RouteEntry

export const screen =
  (path: string, title: string, ...parts: Part[]): Screen =>
  root => {
    const bar: TitleBar = Object.assign({}, ...parts.map(part => part.bar))
    const window: PageWindow = Object.assign(
      { navigationBarTitleText: title, ...(Object.keys(bar).length && { titleNView: bar }) },
      ...parts.map(part => part.window),
    )
    return { path: `/${root}/${path}`, meta: Object.assign({}, ...parts.map(part => part.meta)), window }
  }

/** The screens of one package; their files lie below the folder `root`. */
export const screensOf = (root: string, ...screens: Screen[]): RouteEntry[] => screens.map(make => make(root))

export const tab: Part = { meta: { isTabBar: true, isQuit: true } }

export const refresh: Part = { window: { enablePullDownRefresh: true } }
/** The refresh indicator shows below the screen's own header. */
export const refreshAt = (offset: string): Part => ({
  window: { enablePullDownRefresh: true, pullToRefresh: { offset } },
})

export const ownHeader: Part = { window: { navigationStyle: 'custom' } }
export const noTitleBar: Part = { window: { titleNView: false } }
export const blueBar: Part = { window: { navigationBarBackgroundColor: 'var(--color-primary)' } }
export const blackBar: Part = { window: { navigationBarBackgroundColor: '#000000' } }
export const greyBar: Part = { window: { navigationBarBackgroundColor: '#F5F7F9' } }
export const whiteBar: Part = { window: { navigationBarBackgroundColor: '#FFFFFF' } }
export const whiteText: Part = { window: { navigationBarTextStyle: 'white' } }
export const blackText: Part = { window: { navigationBarTextStyle: 'black' } }

/** The screen below stays visible: a panel over it. */
export const transparentWindow: Part = { window: { backgroundColor: 'transparent' } }
export const blackWindow: Part = { window: { backgroundColor: '#000000' } }
export const whiteWindow: Part = { window: { backgroundColor: '#FFFFFF' } }

export const opens = (animationType: PageWindow['animationType']): Part => ({ window: { animationType } })
export const atOnce: Part = { window: { animationDuration: 0 } }

export const titleLeft: Part = { bar: { titleAlign: 'left' } }
export const line: Part = { bar: { splitLine: { color: 'rgba(238, 238, 238, 0.5)', height: '1px' } } }
export const back = (title: string): Part => ({ bar: { backButton: { title } } })
export const plainBackButton: Part = { bar: { backButton: { background: 'rgba(0,0,0,0)' } } }
export const noBackButton: Part = { bar: { autoBackButton: false } }
export const transparentBar: Part = { bar: { type: 'transparent' } }
export const floatingBar: Part = { bar: { type: 'float', backgroundColor: 'rgba(255,255,255,0)' } }
export const searchInput: Part = {
  bar: {
    searchInput: {
      backgroundColor: '#fff',
      borderRadius: '6px',
      placeholder: '请输入搜索内容',
      autoFocus: true,
    },
  },
}

export const buttons = (...list: TitleButton[]): Part => ({ bar: { buttons: list } })
export const word = (text: string, look: TitleButton = {}): TitleButton => ({
  text,
  fontSize: '14px',
  ...look,
})
const glyph = (name: TitleButton['glyph']): TitleButton => ({ glyph: name, fontSize: '20px' })
export const add = glyph('add')
export const search = glyph('search')
export const share = glyph('share')
export const menu = glyph('menu')
export const closeGlyph: TitleButton = { type: 'close' }
/** The name of the list view shown, which the screen fills in; a tap offers the other views. */
export const listSelector: TitleButton = {
  text: '',
  select: true,
  width: 'auto',
  float: 'left',
  fontWeight: 'bold',
  fontSize: '17px',
}

/** Present, but neither seen nor tapped until the screen gives it a width. */
export const hidden = (button: TitleButton): TitleButton => ({ ...button, width: '0' })
export const wide = (button: TitleButton, width: string): TitleButton => ({ ...button, width })
