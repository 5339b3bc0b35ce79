/** What a user can do with a record. */
export interface RecordAction {
  text: string
  run(): unknown
  icon?: string
  /** Shown, but dead for the time being. */
  isDisabled?: boolean
  /** Always behind "更多". */
  isInMoreMenu?: boolean
  /** Drawn in red. */
  danger?: boolean
}

interface OfferedAction extends RecordAction {
  /** The code among the record's own `perms` that allows it. */
  perm?: string
  /** A further condition. */
  when?: unknown
}

/** Those of a table of actions that the record allows, in the table's order, for `ActionBar`. */
export const getAllowedActions = (
  perms: string[] | null | undefined,
  actions: OfferedAction[],
): RecordAction[] =>
  actions.filter(
    ({ perm, ...action }) => (!perm || perms?.includes(perm)) && (!('when' in action) || action.when),
  )
