import { quantityOf } from '@/core/formats/quantity'
import { text } from '@/core/text'
import { shelfCapText } from '@/shared/items/item-inventory-card/update-shelf-cap'
import { isSame, type Count } from './count'
import { hasNewShelfCap, isTouched } from './count-rules'

const sides = [
  ['salesFloorQty', 'salesFlrToolPendingSFCount'],
  ['backroomQty', 'backroomCount'],
] as const

/**
 * Updates the count with what the store has now. Returns a line for each value that a colleague has entered in the
 * meantime and that this count would replace.
 */
export function takeNews(count: Count, now: Count): string[] {
  const { info, indicators, shelfCap } = count
  const wasTouched = isTouched(count)
  const [waiting] = now.known
  const news: string[] = []
  for (const [side, name] of sides) {
    const quantity = waiting![side]
    const isKnown = [count, ...count.known].some((one) => isSame(one[side], quantity))
    if (quantity === undefined || isKnown || quantityOf(count[side]) === undefined) continue
    news.push(`${text(name)}: ${quantity}`)
    if (!wasTouched) count[side] = quantity
  }
  Object.assign(count, { onHand: now.onHand, pending: now.pending, known: [...count.known, ...now.known] })
  indicators.pendingSalesFloorCountQty = now.indicators.pendingSalesFloorCountQty

  if (!hasNewShelfCap(count)) shelfCap.entered = now.shelfCap.known
  else if (![shelfCap.known, quantityOf(shelfCap.entered)].includes(now.shelfCap.known))
    news.push(shelfCapText(info, now.shelfCap.known))
  shelfCap.known = now.shelfCap.known
  return news
}
