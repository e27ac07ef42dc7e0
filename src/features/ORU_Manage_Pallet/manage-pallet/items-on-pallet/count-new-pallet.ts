/*
 * Takes a new pallet through a whole count without the associate: check the place, begin the
 * audit, finalize it with the known items. A failure at any of these steps shows a popup titled
 * with the pallet's name.
 */
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { report } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { nameOfPallet, type PalletPlace } from '@/shared/pallets/pallet-steps'
import type { PalletItemRow } from './pallet-item'

interface NewPallet {
  palletId: number
  items: readonly PalletItemRow[]
  expDate?: Date
  location: PalletPlace
}

/** Counts a pallet that was just created, with the items it was created from. This runs in the background. */
export async function startAndFinishAudit(pallet: NewPallet): Promise<void> {
  const { palletId, items, expDate, location } = pallet
  const name = nameOfPallet(palletId)
  const tell = (reason: TextKey) => void $kvBasicPopup.show({ title: name, msg: explained(text(reason)) })
  const begun = await begin().catch((failure) => report(failure, () => tell('errStartAudit')))
  if (!begun) return
  const count = () => $commonAisleServices.finalizePalletAudit(begun, items, expDate)
  // Repeating starts over from the place check and doesn't reuse `begun`, which is given back when
  // finalizing fails.
  const words = repeatable(name, () => startAndFinishAudit(pallet))
  if (await succeeds(words, count, () => tell('errNoPAFinalize'), { isQuiet: true }))
    $kvToastr.success(text('palletFinalized'), 2000)
  else await $commonAisleServices.giveBack(begun)

  async function begin() {
    // Must finish before the audit begins: if it throws, none is begun, and the `catch` above
    // handles it like a failed start.
    await $commonAisleServices.checkPlace(palletId, location)
    return $commonAisleServices.beginAudit(palletId, location.bin)
  }
}
