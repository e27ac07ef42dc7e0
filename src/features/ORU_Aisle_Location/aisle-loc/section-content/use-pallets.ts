/*
 * Supplies the tab that lists the pallets of a section, with a menu that depends on the role.
 * Before a removal the pallets are read again, and the request is sent only if the pallet is still
 * in this section. The list is then loaded anew, whether or not the removal succeeded.
 */
import { noneIfEmpty } from '@/back-end/aisle-operation'
import type { ForChange } from '@/back-end/operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'
import { isStillTrue } from '@/kit/still-true'
import { inPopup } from '@/kit/telling'
import { $commonAisleServices, type SectionInHand } from '@/shared/aisles/common-aisle-services'
import { nameOfPallet } from '@/shared/pallets/pallet-steps'
import type { Pallet } from '../../services/adapters/aisleLocation-adapter.service'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { modifyOption, removeOption } from './row-options'
import type { Side } from './side'

/** The pallets in the reserve of a club's section. */
export function usePallets(screen: Screen, section: SectionInHand): Side<Pallet> {
  const { sectionId: sectionID } = section

  // Serves both the list and the check before a removal. Only the check passes a purpose, which is
  // added to the request.
  const load = (purpose?: ForChange) =>
    noneIfEmpty(
      AisleLocationServices.ALGetPalletsAtSection({
        user: user.getUser(),
        sectionID,
        appName: true,
        ...purpose,
      }),
    )
  const rows = useAnswer(screen, {
    ask: () => load(),
    whyFailed: 'ALGetPalletsInSecError',
  })

  async function remove({ PalletID: palletID }: Pallet) {
    // Used in two cases: after a successful removal, and when the pallet turns out to be gone
    // already.
    const removed = `${text('palletDeletedSuccessText')}: ${palletID}`
    // The request names no section. If a colleague has moved the pallet, it would be removed from its new place.
    const isHere = await isStillTrue({
      shown: true,
      read: async () => (await load({ forApp: true })).some(({ PalletID }) => PalletID === palletID),
      // The pallet is no longer in this section. The list is refreshed, and no request to remove
      // it follows.
      whenNew() {
        rows.askAgain()
        return removed
      },
      whenFailed: inPopup('aisleRemovePalletError'),
    })
    if (!isHere) return
    const takeOff = () =>
      AisleLocationServicesPublic.ALRemovePalletFromSection({
        user: user.getUser(),
        palletID,
        appName: true,
      })
    const whenRefused = inPopup('aisleRemovePalletError')
    const words = repeatable(`${nameOfPallet(palletID)} (${text('remove')})`)
    const isRemoved = await succeeds(words, takeOff, whenRefused)
    // Also after a failure, so that the rows show what the section has now.
    rows.askAgain()
    if (isRemoved) $kvToastr.success(removed, 5000)
  }

  // Without a known role the menu stays empty. The role is looked at once, when this object is
  // built.
  return {
    title: 'binTxt',
    rows,
    none: 'errorNoBin',
    menu: user.getUser().jobCode ? options(remove) : [],
    addText: 'addText',
    // Hands over the pallets as last loaded at the moment of the tap.
    add: () => $stateLoader.go('aisleLocSetupAdd', { section, pallets: rows.answer }),
  }
}

/** The role "associate" can't remove pallets. */
const options = (remove: (pallet: Pallet) => unknown): MenuOption[] => [
  ...(user.hasRole('associate')
    ? []
    : [removeOption('palletText', ({ PalletID }: Pallet) => String(PalletID), remove)]),
  modifyOption(({ PalletID }: Pallet) => $commonAisleServices.openPallet(PalletID)),
]
