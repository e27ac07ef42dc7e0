import { withoutZeros } from '@/back-end/aisle-operation'
import { failedWith } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import type { Pallet } from '../../services/adapters/aisleLocation-adapter.service'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { unconfirmedOr } from '../telling'

/** A pallet for the reserve of a section. */
export function useNewPallet(screen: Screen, { sectionId }: SectionInHand, present: readonly Pallet[]) {
  async function assign(scanned: string) {
    const tellPlaced = () => $kvBasicPopup.show({ msg: `${scanned} : ${text('PalletExists')}` })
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
    if (assignment.customMessage === 'PalletExists') return tellPlaced()
    $kvToastr.success(text('addedSuccessfully'), 4000)
    if (screen.inFront) await screens.back()
    else broadcast('sectionChanged', sectionId)
  }

  return { title: 'appPallet', tip: 'managePalletStart', assign } as const
}
