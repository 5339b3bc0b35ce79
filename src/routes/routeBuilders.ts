import type { PageWindow, RouteEntry, TitleBar, TitleButton } from '@/runtime'

/**
 * The words in which the route tables are written. A screen is its path, its title and what sets it apart
 * from the plain window: `screen('carAdd/carAdd', '新增车辆', line, word('提交'))`.
 */
interface Part {
  meta?: RouteEntry['meta']
  window?: Partial<PageWindow>
  bar?: TitleBar
  /** In the order in which the screen counts them. */
  buttons?: TitleButton[]
}

const together = (...parts: Part[]) => ({
  meta: Object.assign({}, ...parts.map(part => part.meta)) as RouteEntry['meta'],
  window: Object.assign({}, ...parts.map(part => part.window)) as Partial<PageWindow>,
  bar: Object.assign({}, ...parts.map(part => part.bar)) as TitleBar,
  buttons: parts.flatMap(part => part.buttons ?? []),
})

type Screen = (root: string) => RouteEntry

export const screen =
  (path: string, title: string, ...parts: Part[]): Screen =>
  root => {
    const { meta, window, bar, buttons } = together(...parts)
    const titleNView = { ...bar, ...(buttons.length && { buttons }) }
    return {
      path: `/${root}/${path}`,
      meta,
      window: {
        navigationBarTitleText: title,
        ...(Object.keys(titleNView).length && { titleNView }),
        ...window,
      },
    }
  }

/** The screens of one package; their files lie below the folder `root`. */
export const createRoutes = (root: string, ...screens: Screen[]): RouteEntry[] =>
  screens.map(make => make(root))

export const tabScreen: Part = { meta: { isTabBar: true } }

export const pullDownRefresh: Part = { window: { enablePullDownRefresh: true } }
/** The refresh indicator shows below the screen's own header. */
export const pullDownRefreshAt = (offset: string): Part => ({
  window: { enablePullDownRefresh: true, pullToRefresh: { offset } },
})

const bar = (navigationBarBackgroundColor: string): Part => ({ window: { navigationBarBackgroundColor } })
export const whiteTitle: Part = { window: { navigationBarTextStyle: 'white' } }
export const blackTitle: Part = { window: { navigationBarTextStyle: 'black' } }
export const blueBar = together(bar('var(--color-primary)'), whiteTitle)
export const blackBar = together(bar('#000000'), whiteTitle)
export const greyBar = bar('#F5F7F9')
export const whiteBar = bar('#FFFFFF')
export const noTitleBar: Part = { window: { titleNView: false } }
export const customHeader: Part = { window: { navigationStyle: 'custom' } }

export const transparentWindow: Part = { window: { backgroundColor: 'transparent' } }
export const blackWindow: Part = { window: { backgroundColor: '#000000' } }
export const whiteWindow: Part = { window: { backgroundColor: '#FFFFFF' } }

export const openAnimation = (animationType: PageWindow['animationType']): Part => ({
  window: { animationType },
})
export const noAnimation: Part = { window: { animationDuration: 0 } }
/** Rises over the screen below, which stays visible. */
export const bottomPanel = together(customHeader, transparentWindow, openAnimation('slide-in-bottom'))

const titleLeft: Part = { bar: { titleAlign: 'left' } }
export const splitLine: Part = { bar: { splitLine: { color: 'rgba(238, 238, 238, 0.5)', height: '1px' } } }
export const backButton = (title: string): Part => ({ bar: { backButton: { title } } })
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

const button = (look: TitleButton): Part => ({ buttons: [look] })
/** A button in words: two of them ask for 60px, five or more for 100px. */
export const textButton = (text: string, look: TitleButton = {}) =>
  button({ text, fontSize: '14px', width: `${Math.min(100, Math.max(60, 20 * text.length))}px`, ...look })
export const darkText: TitleButton = { color: '#292D33' }
export const blueText: TitleButton = { color: 'var(--color-primary)' }
/** No wider than a finger. */
export const minimalWidth: TitleButton = { width: undefined }

export const withButtonWidth = (part: Part, width: string): Part => ({
  buttons: part.buttons?.map(look => ({ ...look, width })),
})
/** Present, but neither seen nor tapped until the screen gives it a width. */
export const hiddenButton = (part: Part) => withButtonWidth(part, '0')

export const addButton = button({ icon: 'add' })
export const searchButton = button({ icon: 'search' })
export const wideSearchButton = withButtonWidth(searchButton, '50px')
export const shareButton = button({ icon: 'share' })
export const menuButton = button({ icon: 'menu' })
export const closeButton = button({ type: 'close', float: 'left', color: '#000' })
/** The name of the list view shown, which the screen fills in; a tap offers the other views. */
export const listSelector = button({
  text: '',
  select: true,
  width: 'auto',
  float: 'left',
  fontWeight: 'bold',
  fontSize: '17px',
})

/** The home of a module. */
export const moduleHome = together(pullDownRefresh, blueBar, titleLeft)
/** A configurable list whose records can be added. */
export const configurableList = together(pullDownRefresh, listSelector, hiddenButton(addButton), searchButton)
