import { appCache } from '@/core/app-cache'

/** What a round of counts knows of one item on the sales floor. */
export interface SoFar {
  /** The quantity that was counted last. */
  counted?: number
  /** The item was scanned once and has no quantity yet. That unit counts together with the next one. */
  isScanned?: boolean
}

/** What is known of an item so far. Changes of the record are kept until the round ends. */
export function soFar(itemNbr: string | number): SoFar {
  const items = appCache().get<Map<number, SoFar>>('countsSoFar') ?? new Map<number, SoFar>()
  appCache().add('countsSoFar', items)
  const item = items.get(Number(itemNbr)) ?? {}
  items.set(Number(itemNbr), item)
  return item
}

export const endRound = () => appCache().remove('countsSoFar')
