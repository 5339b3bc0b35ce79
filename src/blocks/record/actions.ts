/** Something that the user can do with a record, shown as a button. */
export interface RecordAction {
  text: string
  run(): unknown
  icon?: string
  /** The button is visible, but a tap has no effect. */
  isDisabled?: boolean
  /** The action is always in the menu "更多", even if there is space for a button. */
  isInMoreMenu?: boolean
  /** The button is red, because the action deletes or ends something. */
  danger?: boolean
}

export interface ConditionalAction extends RecordAction {
  /** The permission that the action needs. The server sends the user's permissions for a record in its field `perms`. */
  perm?: string
  /** The action is shown only if this value is truthy. */
  when?: unknown
}

/** Returns the actions that the user's permissions and the conditions of the actions allow. `ActionBar` shows them. */
export function getAllowedActions(
  perms: string[] | null | undefined,
  actions: ConditionalAction[],
): RecordAction[] {
  return actions.filter(action => {
    const hasPermission = !action.perm || perms?.includes(action.perm)
    const isConditionMet = !('when' in action) || action.when
    return hasPermission && isConditionMet
  })
}
