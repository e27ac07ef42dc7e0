import { shallowRef } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { padLeft } from '@/core/formats/helpers'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { $aisleLocSearch } from '@/shared/aisles/find-aisle-location'
import { logEvent, reportPrints } from './working-a-section/events'
import { printAction } from './working-a-section/print-action'
import { sectionInHand, takeSection, useSection } from './working-a-section/section-in-hand'
import { findSection, startSection, tellInvalid } from './working-a-section/start-section'
import { leavingBy } from './working-a-section/way-back'

/** The label at the shelf proves which section it is. A modular without a place gets the one that is scanned. */
export function SectionWorkStartController(screen: Screen<'sectionWorkScanAL'>) {
  const section = shallowRef(useSection(screen))
  const [modular] = section.value.modulars
  /** The place that has got the modular, should its audit not begin at once. */
  let assignedTo: string | undefined

  screen.header(() => ({
    title: text('sectionWork'),
    back: leavingBy(() => screens.back()),
    actions: [printAction(printLabel)],
  }))
  screen.onBeforeEnter(() => takeSection(section.value))

  screen.on('scanned', async (label = '') => {
    // A printer's label is meant for the print.
    if ($aisleLocSearch.isOpen()) return
    $kvToastr.remove()
    logEvent('AL_SELECTED', 'SCANNED')
    if (await (section.value.aisleLoc ? isProved(label) : isPlaced(label)))
      void $stateLoader.go('sectionWorkCheckMod')
  })

  async function isProved(label: string) {
    const place = await findSection(label)
    if (place && place.aisleLoc !== section.value.aisleLoc) tellInvalid()
    return place?.aisleLoc === section.value.aisleLoc
  }

  async function isPlaced(label: string) {
    if (assignedTo !== label && !(await assign(label))) return false
    assignedTo = label
    const place = screen.inFront && (await findSection(label))
    if (!place || !(await startSection(place, false))) return false
    section.value = sectionInHand()!
    return true
  }

  async function assign(sectionID: string) {
    const { modlrPlanID, modlrSecNbr } = modular!
    // Without its plan, the number would be that of another modular.
    if (!modlrPlanID) return void inPopup('errInvalidSectionAL')(undefined)
    const modulars = modlrPlanID + padLeft(modlrSecNbr, 5, '0')
    const { ALAssignModularToSection } = AisleLocationServicesPublic
    const change = ALAssignModularToSection({ user: user.getUser(), sectionID, modulars })
    return succeeds(change, inPopup('errInvalidSectionAL'))
  }

  function printLabel() {
    reportPrints()
    logEvent('PRINT_LABEL', 'CLICKED')
    if (section.value.aisleLoc) $printerSetup.show({ context: 'section' })
    else
      void $aisleLocSearch.start({
        modSection: modular!.modCatSec,
        report: (by) => logEvent('PRINT_LABEL', by),
      })
  }

  return { section, printLabel }
}
