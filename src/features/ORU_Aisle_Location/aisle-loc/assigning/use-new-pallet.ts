/*
 * Sends a scanned pallet to a section and returns to the previous screen once the pallet is
 * assigned. Pallets that are already listed are turned away before any request. The back end can
 * still answer that the pallet is there, and both cases end in the same popup, with the screen
 * left open.
 */
import { withoutZeros } from '@/back-end/aisle-operation'
import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerToChange, seenAt } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { nameOfPallet } from '@/shared/pallets/pallet-steps'
import type { Pallet } from '../../services/adapters/aisleLocation-adapter.service'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { nameOf } from '../aisle-location'

/** Adds a scanned pallet to the reserve of a section. */
export function useNewPallet(screen: Screen, section: SectionInHand, present: readonly Pallet[]) {
  async function assign(scanned: string) {
    const tellPlaced = () => $kvBasicPopup.show({ msg: `${scanned} : ${text('PalletExists')}` })
    // The scan is compared as a number, so leading zeros don't hide a match: a scan of 00123
    // equals the listed PalletID 123.
    if (present.some(({ PalletID }) => PalletID === Number(scanned))) return tellPlaced()
    const send = () =>
      AisleLocationServices.ALAssignPalletToSection({
        user: user.getUser(),
        palletID: withoutZeros(scanned),
        locationID: section.sectionId,
        appName: true,
      })
    // The list of the section shows whether the pallet was added.
    const words = seenAt(nameOfPallet(scanned), nameOf(section))
    const assigned = await answerToChange(words, send, tellWhyNot, { lookAgain: leave })
    if (!assigned) return
    // This arrives as a normal answer, not as a failure, so tellWhyNot doesn't see it. It has to
    // be checked before the success message.
    if (assigned.answer.customMessage === 'PalletExists') return tellPlaced()
    $kvToastr.success(text('addedSuccessfully'), 4000)
    leave()
  }

  // A reply can arrive after the associate has moved on. Going back then would close a screen that
  // has nothing to do with this pallet.
  const leave = () => screen.inFront && void screens.back()

  return { title: 'appPallet', tip: 'managePalletStart', assign } as const
}

const tellWhyNot = (failure: unknown) =>
  inPopup(failedWith(failure, 100) ? 'palletNotFound' : 'ALAssignPalletToSecError')(failure)
