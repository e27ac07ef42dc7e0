import { appCache } from '@/core/app-cache'
import { chosenRetailGroup } from './retail-groups'

/** What was activated last, so that its labels can be printed again. */
interface ActivatedBatch {
  retailGroup: string
  items: ActivatedItem[]
}

export interface ActivatedItem {
  itemNumber: string
  upc: string
  description: string
  /** On the shelf, such as "0005-0012-0001". */
  places?: readonly string[]
}

const LAST = 'lastPriceChangesBatchActivated'

export const lastBatch = () => appCache().get<ActivatedBatch>(LAST)

/** A batch in which nothing was activated takes no other's place. */
export function rememberBatch(batch: ActivatedBatch) {
  if (batch.items.length) appCache().add(LAST, batch)
}

/** Found to be active only later. */
export function addToBatch(found: readonly ActivatedItem[]) {
  const { retailGroup, items } = lastBatch() ?? { retailGroup: chosenRetailGroup() ?? '', items: [] }
  const isNew = ({ itemNumber }: ActivatedItem) => !items.some((known) => known.itemNumber === itemNumber)
  rememberBatch({ retailGroup, items: [...items, ...found.filter(isNew)] })
}
