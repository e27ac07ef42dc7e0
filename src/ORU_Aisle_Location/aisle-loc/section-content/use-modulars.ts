import { succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import type { SectionInHand } from '@/ORU_Mobile/services/commonAisleServices.service'
import type { SectionModular } from '@/ORU_SOAPClient/adapters/section-modular'
import { AisleLocationServicesPublic } from '@/ORU_SOAPClient/services/aisleLocation.service.public'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { noneIfEmpty } from '../aisle-location'
import { unconfirmedOr } from '../telling'
import { removeOption } from './row-options'
import type { Side } from './side'

export const modularsAt = (sectionId: string) =>
  noneIfEmpty(
    AisleLocationServicesPublic.ALGetSectionToModularAssignment({ user: user.getUser(), sectionId }),
  )

/** The shelf plans that a store's section follows. */
export function useModulars(screen: Screen, section: SectionInHand): Side<SectionModular> {
  const { sectionId: sectionID } = section

  const rows = useAnswer(screen, {
    ask: () => modularsAt(sectionID),
    whenFailed: inPopup('errorGetModsInSec'),
  })

  async function remove({ modularSectionID: modulars, desc }: SectionModular) {
    const removal = AisleLocationServices.ALRemoveAllModularsFromSection({
      user: user.getUser(),
      sectionID,
      modulars,
    })
    const whenFailed = unconfirmedOr('errRemovingModularFromSection', rows.askAgain)
    if (!(await succeeds(removal, whenFailed))) return
    rows.askAgain()
    $kvToastr.success(`${text('modDeletedSuccessText')}: ${desc}`, 5000)
  }

  return {
    title: 'modularText',
    rows,
    none: 'errorNoModAtLoc',
    menu: [removeOption('modularText', ({ desc }: SectionModular) => desc, remove)],
    addText: 'assignModular',
    add: () => $stateLoader.go('aisleLocScanMod', { section, modulars: rows.answer }),
  }
}
