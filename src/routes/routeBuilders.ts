import type { PageWindow, RouteEntry, TitleBar, TitleButton } from '@/runtime'

/**
 * One feature of a screen in the route tables, such as a button or a color of the title bar. A screen is declared by
 * its path, its title and its features:
 *
 *     screen('carAdd/carAdd', '新增车辆', splitLine, textButton('提交'))
 */
interface ScreenFeature {
  meta?: RouteEntry['meta']
  window?: Partial<PageWindow>
  bar?: TitleBar
  /** The screen refers to its buttons by their index in this order. */
  buttons?: TitleButton[]
}

/** Combines several features into one. If two features have the same setting, the later one applies. */
const combineFeatures = (...features: ScreenFeature[]) => ({
  meta: Object.assign({}, ...features.map(feature => feature.meta)) as RouteEntry['meta'],
  window: Object.assign({}, ...features.map(feature => feature.window)) as Partial<PageWindow>,
  bar: Object.assign({}, ...features.map(feature => feature.bar)) as TitleBar,
  buttons: features.flatMap(feature => feature.buttons ?? []),
})

type ScreenInFolder = (folder: string) => RouteEntry

/** Declares a screen. `path` is the path of its file within the folder that is given to `createRoutes`. */
export const screen =
  (path: string, title: string, ...features: ScreenFeature[]): ScreenInFolder =>
  folder => {
    const { meta, window, bar, buttons } = combineFeatures(...features)
    const titleNView: TitleBar = { ...bar, buttons }
    return {
      path: `/${folder}/${path}`,
      meta,
      // The last entry may override the others: `noTitleBar` sets `titleNView` to false.
      window: { navigationBarTitleText: title, titleNView, ...window },
    }
  }

/** Creates the routes of one module. The files of its screens are in the folder `src/<folder>`. */
export const createRoutes = (folder: string, ...screens: ScreenInFolder[]): RouteEntry[] =>
  screens.map(createRoute => createRoute(folder))

/** The screen is a tab of the app: it opens with `switchTab` and stays mounted. */
export const tabScreen: ScreenFeature = { meta: { isTabBar: true } }

/** The user can refresh the screen by pulling it down. */
export const pullDownRefresh: ScreenFeature = { window: { enablePullDownRefresh: true } }
/**
 * The user can refresh the screen by pulling it down. For screens with their own header: `offset` is its height,
 * below which the indicator is shown.
 */
export const pullDownRefreshAt = (offset: string): ScreenFeature => ({
  window: { enablePullDownRefresh: true, pullToRefresh: { offset } },
})

/** Sets the background color of the title bar. */
const barColor = (navigationBarBackgroundColor: string): ScreenFeature => ({
  window: { navigationBarBackgroundColor },
})
/** Sets a white title, and white texts in the status bar of the phone. */
export const whiteTitle: ScreenFeature = { window: { navigationBarTextStyle: 'white' } }
export const blackTitle: ScreenFeature = { window: { navigationBarTextStyle: 'black' } }
export const blueBar = combineFeatures(barColor('var(--color-primary)'), whiteTitle)
export const blackBar = combineFeatures(barColor('#000000'), whiteTitle)
export const greyBar = barColor('#F5F7F9')
export const whiteBar = barColor('#FFFFFF')
/** The screen has no title bar. */
export const noTitleBar: ScreenFeature = { window: { titleNView: false } }
/** The screen shows its own header instead of the title bar. */
export const customHeader: ScreenFeature = { window: { navigationStyle: 'custom' } }

/** The screen below stays visible. */
export const transparentWindow: ScreenFeature = { window: { backgroundColor: 'transparent' } }
export const blackWindow: ScreenFeature = { window: { backgroundColor: '#000000' } }
export const whiteWindow: ScreenFeature = { window: { backgroundColor: '#FFFFFF' } }

/** Sets how the screen appears. By default it slides in from the right. */
export const openAnimation = (animationType: PageWindow['animationType']): ScreenFeature => ({
  window: { animationType },
})
/** The screen appears and disappears at once. */
export const noAnimation: ScreenFeature = { window: { animationDuration: 0 } }
/** The screen is a panel that slides up from the bottom. The screen below stays visible. */
export const bottomPanel = combineFeatures(customHeader, transparentWindow, openAnimation('slide-in-bottom'))

/** The title is on the left instead of in the middle. */
const titleLeft: ScreenFeature = { bar: { titleAlign: 'left' } }
/** Shows a thin line below the title bar. */
export const splitLine: ScreenFeature = {
  bar: { splitLine: { color: 'rgba(238, 238, 238, 0.5)', height: '1px' } },
}
/** Shows a text beside the arrow of the back button. */
export const backButton = (title: string): ScreenFeature => ({ bar: { backButton: { title } } })
/** The back button has no background. */
export const plainBackButton: ScreenFeature = { bar: { backButton: { background: 'rgba(0,0,0,0)' } } }
/** The title bar has no back button. */
export const noBackButton: ScreenFeature = { bar: { autoBackButton: false } }
/** The title bar is transparent above the content, and becomes opaque when the user scrolls. */
export const transparentBar: ScreenFeature = { bar: { type: 'transparent' } }
/** The title bar is above the content and always transparent. */
export const floatingBar: ScreenFeature = { bar: { type: 'float', backgroundColor: 'rgba(255,255,255,0)' } }
/** The title bar contains a search field instead of the title. */
export const searchInput: ScreenFeature = {
  bar: {
    searchInput: {
      backgroundColor: '#fff',
      borderRadius: '6px',
      placeholder: '请输入搜索内容',
      autoFocus: true,
    },
  },
}

/** Adds a button to the title bar. */
const titleButton = (button: TitleButton): ScreenFeature => ({ buttons: [button] })
/**
 * Adds a text button to the title bar. It gets 20px for each character, but at least 60px and at most 100px.
 * `options` override this width and the other settings.
 */
export function textButton(text: string, options: TitleButton = {}): ScreenFeature {
  const width = Math.min(100, Math.max(60, 20 * text.length))
  return titleButton({ text, fontSize: '14px', width: `${width}px`, ...options })
}
/** Option of `textButton`: the text is dark. */
export const darkText: TitleButton = { color: '#292D33' }
/** Option of `textButton`: the text is blue. */
export const blueText: TitleButton = { color: 'var(--color-primary)' }
/**
 * Option of `textButton`. The button is only as wide as its text, but at least 44px wide, so that the user can tap on
 * it easily.
 */
export const minimalWidth: TitleButton = { width: undefined }

/** Changes the width of a button: `withButtonWidth(shareButton, '50px')`. */
export const withButtonWidth = (feature: ScreenFeature, width: string): ScreenFeature => ({
  buttons: feature.buttons?.map(button => ({ ...button, width })),
})
/** Hides a button until the screen gives it a width, for example because only some users may see the button. */
export const hiddenButton = (feature: ScreenFeature) => withButtonWidth(feature, '0')

export const addButton = titleButton({ icon: 'add' })
export const searchButton = titleButton({ icon: 'search' })
export const wideSearchButton = withButtonWidth(searchButton, '50px')
export const shareButton = titleButton({ icon: 'share' })
export const menuButton = titleButton({ icon: 'menu' })
export const closeButton = titleButton({ type: 'close', float: 'left', color: '#000' })
/**
 * Shows the name of the current view of a configurable list, which the screen sets. A tap lets the user choose
 * another view.
 */
export const listSelector = titleButton({
  text: '',
  select: true,
  width: 'auto',
  float: 'left',
  fontWeight: 'bold',
  fontSize: '17px',
})

/** The first screen of a module, such as 车辆管理. */
export const moduleHome = combineFeatures(pullDownRefresh, blueBar, titleLeft)
/** A configurable list to which the user can add records. */
export const configurableList = combineFeatures(
  pullDownRefresh,
  listSelector,
  hiddenButton(addButton),
  searchButton,
)
