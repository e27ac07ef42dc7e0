/** What can be done with one row of a list. */
export interface RowAction {
  name: string
  /** It removes something. */
  isBad?: boolean
  onTap: () => void
}
