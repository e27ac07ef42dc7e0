/** The data on the label of a weighed package. */
interface WeighedLabel {
  itemNbr: number
  weight: number
}

/**
 * Reads a label from its end: the item's number, a date of six digits, and the weight in hundredths. The label's
 * length tells how long the number is, or else `itemNbr` does. Returns undefined if this is no such label.
 */
export function readWeighedLabel(scanned: string, itemNbr: string): WeighedLabel | undefined {
  const digits = { 19: 9, 17: 7 }[scanned.length] ?? itemNbr.length
  const found = new RegExp(`(\\d{4}).{6}(\\d{${digits}})$`).exec(scanned)
  return found ? { weight: Number(found[1]) / 100, itemNbr: Number(found[2]) } : undefined
}
