/** The fields of an item that the header shows. */
export interface HeaderItem {
  description?: string
  retail?: number | string
  upc: number | string
  itemNbr?: string
  acctDeptNbr?: string
  size?: string
  color?: string
}

/** Removes the leading zeros of the UPC. The record itself changes, so that all screens that share it show the same. */
export function shortenUpc(item: Pick<HeaderItem, 'upc'>) {
  item.upc = parseInt(String(item.upc)) || ''
}
