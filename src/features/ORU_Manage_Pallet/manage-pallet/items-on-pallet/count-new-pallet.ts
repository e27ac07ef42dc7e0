import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { succeeds } from '@/kit/changes'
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

/** A pallet that was made from what stands on it is counted with that, while the associate goes on. */
export async function startAndFinishAudit({ palletId, items, expDate, location }: NewPallet) {
  const name = nameOfPallet(palletId)
  const tell = (reason: TextKey) => void $kvBasicPopup.show({ title: name, msg: text(reason) })
  const begun = await begin().catch(() => undefined)
  if (!begun) return tell('errStartAudit')
  const count = $commonAisleServices.finalizePalletAudit(begun, items, expDate)
  if (await succeeds(name, count, () => tell('errNoPAFinalize'), { isQuiet: true }))
    $kvToastr.success(text('palletFinalized'), 2000)
  else await $commonAisleServices.giveBack(begun)

  async function begin() {
    await $commonAisleServices.checkPlace(palletId, location)
    return $commonAisleServices.beginAudit(palletId, location.bin)
  }
}
