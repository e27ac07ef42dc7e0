/** What can be done with one row of a list. */
export interface RowAction {
  name: string
  onTap: () => void
}
