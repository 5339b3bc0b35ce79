export { Channel, type ChannelMessages, type OpenerData } from './channel'
export { answer, emit, onEvent, useEvent, useRefresh, type AppEvents } from './events'
export {
  closeQuestions,
  modal,
  openLoading,
  toast,
  toastNext,
  type ModalOptions,
  type ToastOptions,
} from './feedback'
export {
  back,
  finish,
  livingStack,
  open,
  pressBack,
  relaunch,
  replace,
  showApp,
  startAnew,
  startPages,
  switchTab,
  tapPause,
  topPage,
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
  onSheet,
  onShow,
  onTitleButton,
  onUnload,
  usePage,
  type Page,
} from './page'
export { type PageWindow, type QueryInput, type RouteEntry, type TitleBar, type TitleButton } from './route'
export { beginSave, isSaving, onLateSave, savesEnded, tellLateSave } from './saves'
export { default as PageStack } from './PageStack.vue'
export { useTitleActions } from './titleActions'
