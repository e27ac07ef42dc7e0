import { succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $commonAisleServices, type SectionInHand } from '@/ORU_Mobile/services/commonAisleServices.service'
import { AisleLocationServicesPublic } from '@/ORU_SOAPClient/services/aisleLocation.service.public'
import type { MenuOption } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { Pallet } from '../../services/adapters/aisleLocation-adapter.service'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { noneIfEmpty } from '../aisle-location'
import { unconfirmedOr } from '../telling'
import { modifyOption, removeOption } from './row-options'
import type { Side } from './side'

/** The reserve of a club's section. */
export function usePallets(screen: Screen, section: SectionInHand): Side<Pallet> {
  const { sectionId: sectionID } = section

  const rows = useAnswer(screen, {
    ask: () =>
      noneIfEmpty(
        AisleLocationServices.ALGetPalletsAtSection({ user: user.getUser(), sectionID, appName: true }),
      ),
    whenFailed: inPopup('ALGetPalletsInSecError'),
  })

  async function remove({ PalletID: palletID }: Pallet) {
    const removal = AisleLocationServicesPublic.ALRemovePalletFromSection({
      user: user.getUser(),
      palletID,
      appName: true,
    })
    const whenFailed = unconfirmedOr(inPopup('aisleRemovePalletError'), rows.askAgain)
    if (!(await succeeds(removal, whenFailed))) return
    rows.askAgain()
    $kvToastr.success(`${text('palletDeletedSuccessText')}: ${palletID}`, 5000)
  }

  return {
    title: 'binTxt',
    rows,
    none: 'errorNoBin',
    menu: user.getUser().jobCode ? options(remove) : [],
    addText: 'addText',
    add: () => $stateLoader.go('aisleLocSetupAdd', { section, pallets: rows.answer }),
  }
}

/** An associate leaves the pallets where they are. */
const options = (remove: (pallet: Pallet) => unknown): MenuOption[] => [
  ...($commonAisleServices.isPalletAudit('associate')
    ? []
    : [removeOption('palletText', ({ PalletID }: Pallet) => String(PalletID), remove)]),
  modifyOption(({ PalletID }: Pallet) => $commonAisleServices.openPallet(PalletID)),
]
