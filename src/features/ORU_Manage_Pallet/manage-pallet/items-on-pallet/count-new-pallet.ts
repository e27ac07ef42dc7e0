import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user, type UserDetails } from '@/core/user'
import { succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { nameOfPallet, type PalletPlace } from '@/shared/pallets/pallet-steps'
import type { PalletItemRow } from './pallet-item'

interface NewPallet {
  creator: UserDetails
  palletId: number
  items: readonly PalletItemRow[]
  expDate?: Date
  location: PalletPlace
}

/** A pallet that was made from what stands on it is counted with that, while the associate goes on. */
export async function startAndFinishAudit({ creator, palletId, items, expDate, location }: NewPallet) {
  const name = nameOfPallet(palletId)
  const tell = (reason: TextKey) => void $kvBasicPopup.show({ title: name, msg: text(reason) })
  const begun = await begin().catch(() => undefined)
  if (!begun) return void (user.getUser() === creator && tell('errStartAudit'))
  const count = $commonAisleServices.finalizePalletAudit(begun, items, expDate)
  const wait = { isQuiet: true, changer: creator }
  if (await succeeds(name, count, () => tell('errNoPAFinalize'), wait))
    $kvToastr.success(text('palletFinalized'), 2000)
  else await $commonAisleServices.giveBack(begun)

  async function begin() {
    await $commonAisleServices.checkPlace(palletId, location, creator)
    return $commonAisleServices.beginAudit(palletId, location.bin, creator)
  }
}
