/*
 * Supplies the tab that lists the modulars of a section, with a menu entry to remove one and the
 * way to the screen that assigns more. A removal is registered with `modularChanges` under the
 * section. The list is read again whatever the outcome, and success is announced only after a
 * confirmed removal.
 */
import type { SectionModular } from '@/back-end/adapters/section-modular'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { modularChanges, modularsAt } from '@/shared/aisles/section-modulars'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { removeOption } from './row-options'
import type { Side } from './side'

/** The modulars of a section in a store. */
export function useModulars(screen: Screen, section: SectionInHand): Side<SectionModular> {
  const { sectionId } = section

  const rows = useAnswer(screen, {
    ask: () => modularsAt(sectionId),
    whyFailed: 'errorGetModsInSec',
  })

  async function remove(modular: SectionModular) {
    const { modularSectionID: modulars, desc } = modular
    // Passed on as a function, so the request goes out only when `succeeds` calls it.
    const takeOff = () =>
      modularChanges.make(sectionId, [modular], false, () =>
        AisleLocationServices.ALRemoveAllModularsFromSection({
          user: user.getUser(),
          sectionID: sectionId,
          modulars,
        }),
      )
    // A modular that is still listed can be removed again.
    const words = repeatable(`${desc} (${text('remove')})`)
    const isRemoved = await succeeds(words, takeOff, 'errRemovingModularFromSection')
    // The back end also refuses if a colleague has already removed the modular.
    rows.askAgain()
    if (isRemoved) $kvToastr.success(`${text('modDeletedSuccessText')}: ${desc}`, 5000)
  }

  return {
    title: 'modularText',
    rows,
    none: 'errorNoModAtLoc',
    menu: [removeOption('modularText', ({ desc }: SectionModular) => desc, remove)],
    addText: 'assignModular',
    // The list is read at the tap, not when the tab is built, so the next screen gets the modulars
    // as last loaded.
    add: () => $stateLoader.go('aisleLocScanMod', { section, modulars: rows.answer }),
  }
}
