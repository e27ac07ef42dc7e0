/** What the label of a weighed package tells. */
interface WeighedLabel {
  itemNbr: number
  weight: number
}

/**
 * Reads a label from its end: the item's number, a date of six digits, and the weight in hundredths. The item's own
 * number tells how long the one on its label is, where the label's length does not. Nothing when it is no such label.
 */
export function readWeighedLabel(scanned: string, itemNbr: string): WeighedLabel | undefined {
  const digits = { 19: 9, 17: 7 }[scanned.length] ?? itemNbr.length
  const found = new RegExp(`(\\d{4}).{6}(\\d{${digits}})$`).exec(scanned)
  return found ? { weight: Number(found[1]) / 100, itemNbr: Number(found[2]) } : undefined
}
