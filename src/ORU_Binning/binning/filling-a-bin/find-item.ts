/*
 * Decides whether a scanned item goes into the bin, by two back-end calls and at most one
 * question. `findItem` has `ask` look the item up and check it against the sales floor, and
 * `isStockedNow` puts the question only when that check allows it.
 */
import { answerTo, loggedTogether } from '@/ORU_Mobile/core/ask-back-end'
import { markup } from '@/ORU_Mobile/core/markup'
import { currency } from '@/ORU_Mobile/core/number-formats'
import { text } from '@/ORU_Mobile/core/text'
import { $audio } from '@/ORU_Mobile/services/audio.service'
import type { ItemForBin } from '@/ORU_SOAPClient/adapters/item-for-bin'
import { askYesOrNo } from '@/ORU_Widgets_Components/components/adv-popup/kv-adv-popup'
import { tellItemFailure } from '@/ORU_Widgets_Components/components/bins/scanned-items'
import { BinningServices } from '../../services/binning.service'

/** The scanned item as it goes into the bin. Nothing when the associate takes it to the sales floor instead. */
export async function findItem(upc: string, sgln: string): Promise<ItemForBin | undefined> {
  const found = await answerTo(ask(upc, sgln), tellItemFailure)
  // A "yes" yields undefined, just as a failed lookup does, so callers cannot tell the two apart
  // and should simply stop on undefined.
  if (found && !(found.canBeStocked && (await isStockedNow(found.item)))) return found.item
}

async function ask(upc: string, sgln: string) {
  const call = loggedTogether('BinningMain', { upc, sgln })
  const item = await call(BinningServices.GetItemInfoForBin, { upc, sgln })
  // Has to wait for the lookup, because it sends that item and its default quantity.
  const { displayMessageInd, forcedIntoBinInd } = await call(BinningServices.CheckBinItemCanBeStocked, {
    sgln,
    binQty: item.binDefaultQty,
    item,
  })
  // The indicators are text, and "false" would count as true without the comparison. One "true"
  // alone does not raise the question.
  return { item, canBeStocked: displayMessageInd === 'true' && forcedIntoBinInd === 'true' }
}

function isStockedNow({ item: { description, upc, retail } }: ItemForBin) {
  $audio.notify()
  return askYesOrNo(
    text('canBeStocked'),
    markup`${text('canBeStockedSF')}<br><br>${description}<br>${upc} &nbsp;${currency(retail)}<br><br><b>${text('stockItNow')}</b>`,
  )
}
