import { reactive } from 'vue'
import type { SectionWorkSection } from '../working-a-section/section'

/** An item that is missing on its shelf, as it was scanned and as the store knows it. */
export interface ScannedOut {
  scanned: string
  upc: string
  itemNbr: string
  /** Its label is printed once the associate is done with the item. */
  isLabelDue?: boolean
}

export const outsOf = (section: SectionWorkSection): ScannedOut[] => (section.outs ??= reactive([]))

/** Whichever of its labels is scanned. */
export function isOut(scanned: string) {
  const { upc = scanned, itemNbr = scanned } = readLabel(scanned)
  return (out: ScannedOut) =>
    out.scanned === scanned || Number(out.upc) === Number(upc) || Number(out.itemNbr) === Number(itemNbr)
}

/** A shelf label holds a 4, zeros and the item's number. */
export function readLabel(scanned: string): { upc?: string; itemNbr?: string } {
  const [, itemNbr] = /^40*(\d*)$/.exec(scanned.length === 11 ? scanned : '') ?? []
  return itemNbr === undefined ? { upc: scanned } : { itemNbr }
}
