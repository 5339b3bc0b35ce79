export { Channel, type ChannelMessages, type OpenerData } from './channel'
export { createTapGuard, doubleTapMs } from './doubleTaps'
export { emitToOpener, emit, onEvent, useEvent, useRefresh, type AppEvents } from './events'
export {
  closeModals,
  modal,
  openLoading,
  toast,
  queueToast,
  type ModalOptions,
  type ToastOptions,
} from './feedback'
export {
  goBack,
  closeScreen,
  getPageStack,
  openScreen,
  handleBackPress,
  relaunch,
  replaceScreen,
  setAppVisible,
  relaunchKeepingPushMessage,
  startNavigation,
  switchTab,
  getTopPage,
  type RuntimeOptions,
} from './navigator'
export {
  observePages,
  onBackPress,
  onHide,
  onPullDown,
  onScroll,
  onSearchConfirm,
  onSearchText,
  onSheetOpen,
  onShow,
  onTitleButton,
  onUnload,
  usePage,
  type Page,
} from './page'
export { type PageWindow, type QueryInput, type RouteEntry, type TitleBar, type TitleButton } from './route'
export { beginSave, isSaving, onLateSave, countFinishedSaves, notifyLateSave } from './saves'
export { default as PageStack } from './PageStack.vue'
export { useTitleActions } from './titleActions'
