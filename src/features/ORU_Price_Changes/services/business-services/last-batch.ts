import { appCache } from '@/core/app-cache'
import { chosenRetailGroup } from './retail-groups'

/** The items that were activated last, so that their labels can be printed again. */
interface ActivatedBatch {
  retailGroup: string
  items: ActivatedItem[]
}

export interface ActivatedItem {
  itemNumber: string
  upc: string
  description: string
  /** The places on the shelf, such as "0005-0012-0001". */
  places?: readonly string[]
}

const LAST = 'lastPriceChangesBatchActivated'

export const lastBatch = () => appCache().get<ActivatedBatch>(LAST)

/** An empty batch doesn't replace the last one. */
export function rememberBatch(batch: ActivatedBatch) {
  if (batch.items.length) appCache().add(LAST, batch)
}

/** Adds items whose activation was confirmed only later. */
export function addToBatch(found: readonly ActivatedItem[]) {
  const { retailGroup, items } = lastBatch() ?? { retailGroup: chosenRetailGroup() ?? '', items: [] }
  const isNew = ({ itemNumber }: ActivatedItem) => !items.some((known) => known.itemNumber === itemNumber)
  rememberBatch({ retailGroup, items: [...items, ...found.filter(isNew)] })
}
