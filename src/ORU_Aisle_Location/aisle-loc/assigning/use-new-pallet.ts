/*
 * Assigns a scanned pallet to the reserve of a section. A pallet that the section is known to hold
 * is turned away without a request, and otherwise the back end decides. After a success the
 * associate goes back to the previous screen, or, if this one is no longer in front, the change is
 * broadcast.
 */
import { answerTo } from '@/ORU_Mobile/core/ask-back-end'
import { broadcast } from '@/ORU_Mobile/core/events'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import type { SectionInHand } from '@/ORU_Mobile/services/commonAisleServices.service'
import { withoutZeros } from '@/ORU_SOAPClient/aisle-operation'
import { failedWith } from '@/ORU_SOAPClient/service-error'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { Pallet } from '../../services/adapters/aisleLocation-adapter.service'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { unconfirmedOr } from '../telling'

/** A pallet for the reserve of a section. */
export function useNewPallet(screen: Screen, { sectionId }: SectionInHand, present: readonly Pallet[]) {
  async function assign(scanned: string) {
    // Used twice, since both the local list and the back end can find that the pallet is already
    // placed.
    const tellPlaced = () => $kvBasicPopup.show({ msg: `${scanned} : ${text('PalletExists')}` })
    // Compared as numbers, so leading zeros don't matter: 000123 matches pallet 123. A scan that
    // is no number matches none and goes on to the back end.
    if (present.some(({ PalletID }) => PalletID === Number(scanned))) return tellPlaced()
    const assignment = await answerTo(
      AisleLocationServices.ALAssignPalletToSection({
        user: user.getUser(),
        palletID: withoutZeros(scanned),
        locationID: sectionId,
        appName: true,
      }),
      unconfirmedOr((failure) =>
        inPopup(failedWith(failure, 100) ? 'palletNotFound' : 'ALAssignPalletToSecError')(failure),
      ),
    )
    if (!assignment) return
    // This case comes as an ordinary answer and not as a failure, so it must be caught before the
    // message of success.
    if (assignment.customMessage === 'PalletExists') return tellPlaced()
    $kvToastr.success(text('addedSuccessfully'), 4000)
    if (screen.inFront) await screens.back()
    else broadcast('sectionChanged', sectionId)
  }

  return { title: 'appPallet', tip: 'managePalletStart', assign } as const
}
