import { appCache } from '@/core/app-cache'

export interface ActivatedItem {
  itemNumber: string
  upc: string
  description: string
  /** Its label is printed again. */
  retailGroupDescription: string
  /** The places on the shelf, such as "0005-0012-0001". */
  places?: readonly string[]
}

const LAST = 'lastPriceChangesBatchActivated'

/** The items that were activated last, so that their labels can be printed again. */
export const lastBatch = () => appCache().get<readonly ActivatedItem[]>(LAST) ?? []

/** An empty batch doesn't replace the last one. */
export function rememberBatch(items: readonly ActivatedItem[]) {
  if (items.length) appCache().add(LAST, items)
}

/** Adds items whose activation was confirmed only later. */
export function addToBatch(found: readonly ActivatedItem[]) {
  const isNew = ({ itemNumber }: ActivatedItem) =>
    !lastBatch().some((known) => known.itemNumber === itemNumber)
  rememberBatch([...lastBatch(), ...found.filter(isNew)])
}
