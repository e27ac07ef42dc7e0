/** What the header shows of an item. */
export interface HeaderItem {
  description?: string
  retail?: number | string
  upc: number | string
  itemNbr?: string
  acctDeptNbr?: string
  size?: string
  color?: string
}

/** Drops the leading zeros of a UPC in the record itself, so that whoever shares it sees the same. */
export function shortenUpc(item: Pick<HeaderItem, 'upc'>) {
  item.upc = parseInt(String(item.upc)) || ''
}
