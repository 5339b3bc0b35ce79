import { computed, watchEffect } from 'vue'
import { onTitleButton, usePage } from './page'
import type { TitleButton } from './route'

type Role = 'add' | 'search' | 'share' | 'menu' | 'select'

/**
 * What the title bar's icon buttons do, by their meaning instead of their place. A button without an action
 * is hidden: `useTitleActions({ add: () => canAdd.value && openMenu, search: () => goToSearch })`.
 */
export function useTitleActions(
  actions: Partial<Record<Role, () => (() => unknown) | false | undefined>>,
): void {
  const page = usePage()
  const buttons = (page.window.titleNView && page.window.titleNView.buttons) || []
  const places = Object.entries(actions).map(([role, action]) => ({
    index: buttons.findIndex(button => roleOf(button) === role),
    action: computed(action),
  }))
  watchEffect(() => {
    for (const { index, action } of places) {
      if (roleOf(buttons[index]) !== 'select')
        page.setTitleButton(index, { width: action.value ? '50px' : '0' })
    }
  })
  onTitleButton(tapped => {
    const run = places.find(({ index }) => index === tapped)?.action.value
    if (run) run()
  })
}

const roleOf = (button?: TitleButton): Role | undefined => (button?.select ? 'select' : button?.icon)
