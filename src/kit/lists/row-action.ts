/** An action for one row of a list. */
export interface RowAction {
  name: string
  /** It removes something. */
  isBad?: boolean
  onTap: () => void
}
