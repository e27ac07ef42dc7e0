import { appCache } from '@/core/app-cache'
import { broadcast } from '@/core/events'
import { text } from '@/core/text'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'

export interface CreatedPriceChange {
  priceChangeIds: readonly string[]
  /** What waited for the item already, and is not to be touched. */
  olderIds: readonly string[]
}

/** A price change that the store makes by itself, before it counts. It may wait for a count, and goes without it. */
export interface PendingPriceChange extends CreatedPriceChange {
  isCounted: boolean
}

const PENDING = 'pendingSipc'

export function keepPendingPriceChange(created: CreatedPriceChange): PendingPriceChange {
  const pending = { ...created, isCounted: false }
  appCache().add(PENDING, pending)
  return pending
}

export const pendingPriceChange = () => appCache().get<PendingPriceChange>(PENDING)
export const forgetPendingPriceChange = () => appCache().remove(PENDING)

/** The store has the count for which the price change waited. */
export function countForPriceChange() {
  const pending = pendingPriceChange()
  if (pending) pending.isCounted = true
}

/** Wherever the associate goes without having counted, the price change is given up. */
export async function askToCancelPriceChange(): Promise<boolean> {
  const isCancelled = !!(await askYesOrNo(
    text('cancelCountAndPriceChange'),
    text('cancelCountAndPriceChangeMessage'),
  ))
  if (isCancelled) broadcast('priceChangeCancelled')
  return isCancelled
}
