import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { $aisleLocSearch } from '@/shared/aisles/find-aisle-location'
import { logEvent, reportPrints } from './working-a-section/events'
import { placeModular } from './working-a-section/place-modular'
import { printAction } from './working-a-section/print-action'
import type { SectionPlace } from './working-a-section/section'
import { findSection, startSection, tellInvalid } from './working-a-section/start-section'
import { useSection } from './working-a-section/use-section'
import { leavingBy } from './working-a-section/way-back'

/**
 * The associate scans the section's label, which proves that they stand at the right shelf. A modular without a
 * location gets the scanned one.
 */
export function SectionWorkStartController(screen: Screen<'sectionWorkScanAL'>) {
  const section = useSection(screen)
  const [modular] = section.modulars
  /** The label of the section that was assigned to the modular. */
  let placedIn: string | undefined

  screen.header(() => ({
    title: text('sectionWork'),
    back: leavingBy(() => screens.back()),
    actions: [printAction(printLabel)],
  }))

  screen.on('scanned', async (label = '') => {
    // The dialog for printing a label is open, so this scan is meant for it.
    if ($aisleLocSearch.isOpen()) return
    logEvent('AL_SELECTED', 'SCANNED')
    const place = await (section.aisleLoc ? findSection(label) : findPlace(label))
    if (!place) return
    if (place.aisleLoc !== section.aisleLoc) return tellInvalid()
    if (await hasBegun(place)) void $stateLoader.go('sectionWorkCheckMod', { work: section })
  })

  /**
   * Finds the section in which the modular stands. If that is not the scanned one, the screen shows the right section
   * and waits for its label.
   */
  async function findPlace(label: string) {
    placedIn ??= await placeModular(modular!, label)
    const place = placedIn && screen.inFront && (await findSection(placedIn))
    if (!place) return
    Object.assign(section, place)
    return placedIn === label ? place : tellInvalid()
  }

  /** The audit of a modular without a location can only begin once it has one. */
  async function hasBegun(place: SectionPlace) {
    if (!section.audit) Object.assign(section, await startSection(place, false))
    return !!section.audit
  }

  function printLabel() {
    reportPrints()
    logEvent('PRINT_LABEL', 'CLICKED')
    if (section.aisleLoc) $printerSetup.show({ context: 'section' })
    else
      void $aisleLocSearch.start({
        modSection: modular!.modCatSec,
        report: (by) => logEvent('PRINT_LABEL', by),
      })
  }

  return { section, printLabel }
}
