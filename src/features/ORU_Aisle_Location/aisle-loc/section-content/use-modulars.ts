import type { SectionModular } from '@/back-end/adapters/section-modular'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds, useAnswer } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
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
