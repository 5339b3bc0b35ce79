import { computed, watchEffect } from 'vue'
import { onTitleButton, usePage } from './page'
import type { TitleButton } from './route'

type ButtonRole = 'add' | 'search' | 'share' | 'menu' | 'select'

/**
 * Sets what the icon buttons of the title bar do. Each function returns the action of its button, or nothing to hide
 * the button:
 *
 *     useTitleActions({ add: () => canAdd.value && openMenu, search: () => goToSearch })
 */
export function useTitleActions(
  actions: Partial<Record<ButtonRole, () => (() => unknown) | false | undefined>>,
): void {
  const page = usePage()
  const buttons = (page.window.titleNView && page.window.titleNView.buttons) || []
  const buttonActions = Object.entries(actions).map(([role, action]) => ({
    index: buttons.findIndex(button => getRole(button) === role),
    action: computed(action),
  }))
  watchEffect(() => {
    for (const { index, action } of buttonActions) {
      // The button with the name of the current list is shown and hidden by the list itself.
      if (getRole(buttons[index]) === 'select') continue
      // The width 0 hides a button.
      page.setTitleButton(index, { width: action.value ? '50px' : '0' })
    }
  })
  onTitleButton(tappedIndex => {
    const tappedButton = buttonActions.find(({ index }) => index === tappedIndex)
    const runAction = tappedButton?.action.value
    if (runAction) runAction()
  })
}

const getRole = (button?: TitleButton): ButtonRole | undefined => (button?.select ? 'select' : button?.icon)
