import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $printModLabel } from '@/shared/ORU_Printing/printing-a-modular/print-mod-label'
import { logEvent, reportPrints } from './working-a-section/events'
import { itemsOf } from './working-a-section/modular-items'
import { printAction } from './working-a-section/print-action'
import { isSoldFresh, nameOfModular, useSection } from './working-a-section/section-in-hand'
import { leavingBy } from './working-a-section/way-back'

/** Every shelf label of the section is to be there, in its order. What is missing is printed from here. */
export function SectionWorkCheckModController(screen: Screen<'sectionWorkCheckMod'>) {
  const section = useSection(screen)
  const items = useAnswer(screen, { ask: () => itemsOf(section), isQuiet: true })

  screen.header(() => ({
    title: text('sectionWork'),
    back: leavingBy(() => screens.back()),
    actions: items.isAsking ? [] : [printAction(printLabels)],
  }))
  screen.onBeforeEnter(() => void items.ask())

  function printLabels() {
    reportPrints()
    logEvent('SHELF_LABEL_MISSING', 'CLICKED')
    const [modular] = section.modulars
    void $printModLabel.start({
      modItems: items.answer ?? [],
      department: modular!.modlrDeptNbr,
      name: nameOfModular(modular!),
    })
  }

  function finish() {
    logEvent('MOD_INTEGRITY_DONE', 'CLICKED')
    void $stateLoader.go(isSoldFresh(section) ? 'sectionWorkScanOuts' : 'sectionWorkTopStock')
  }

  return { section, items, printLabels, finish }
}
