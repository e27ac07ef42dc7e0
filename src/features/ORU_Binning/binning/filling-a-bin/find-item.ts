/*
 * Looks up a scanned item in two calls that depend on each other: the first reply supplies the
 * item and its default quantity, which the second call needs to check whether it can be stocked.
 * If either call fails, answerTo hands the failure to tellItemFailure. isStockedNow only puts the
 * question, so its caller has to act on the answer.
 */
import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { $audio } from '@/core/device/audio'
import { currency } from '@/core/formats/number-formats'
import { markup } from '@/core/markup'
import { text } from '@/core/text'
import { answerTo, loggedTogether } from '@/kit/ask-back-end'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { tellItemFailure } from '@/shared/bins/scanned-items'
import { BinningServices } from '../../services/binning.service'

/** Looks up a scanned item, and whether the sales floor has room for it. */
export const findItem = (upc: string, sgln: string) => answerTo(ask(upc, sgln), tellItemFailure)

async function ask(upc: string, sgln: string) {
  const call = loggedTogether('BinningMain', { upc, sgln })
  const item = await call(BinningServices.GetItemInfoForBin, { upc, sgln })
  const { displayMessageInd, forcedIntoBinInd } = await call(BinningServices.CheckBinItemCanBeStocked, {
    sgln,
    binQty: item.binDefaultQty,
    item,
  })
  // Both flags are compared with the text 'true', because a string such as 'false' would count as
  // true by itself.
  return { item, canBeStocked: displayMessageInd === 'true' && forcedIntoBinInd === 'true' }
}

/** Asks whether the associate takes the item to the sales floor instead. */
export function isStockedNow({ item: { description, upc, retail } }: ItemForBin) {
  $audio.notify()
  return askYesOrNo(
    text('canBeStocked'),
    markup`${text('canBeStockedSF')}<br><br>${description}<br>${upc} &nbsp;${currency(retail)}<br><br><b>${text('stockItNow')}</b>`,
  )
}
