/*
 * Loads the modular's items on each entry and hands them to label printing when the associate
 * misses a label. The print action stays out of the header while that request runs. Finishing
 * doesn't look at the items, so a failed request never holds up the section's work.
 */
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $printModLabel } from '@/shared/ORU_Printing/printing-a-modular/print-mod-label'
import { logEvent, reportPrints } from './working-a-section/events'
import { itemsOf } from './working-a-section/modular-items'
import { printAction } from './working-a-section/print-action'
import { isSoldFresh, nameOfModular } from './working-a-section/section'
import { useSection } from './working-a-section/use-section'
import { leavingBy } from './working-a-section/way-back'

/** The associate checks that all shelf labels of the section are there and in order. Missing ones can be printed. */
export function SectionWorkCheckModController(screen: Screen<'sectionWorkCheckMod'>) {
  const section = useSection(screen)
  const items = useAnswer(screen, { ask: () => itemsOf(section), whenFailed: 'errItemMod', isQuiet: true })

  screen.header(() => ({
    title: text('sectionWork'),
    back: leavingBy(() => screens.back()),
    actions: items.isAsking ? [] : [printAction(printLabels)],
  }))
  screen.onBeforeEnter(() => void items.ask())

  async function printLabels() {
    reportPrints()
    logEvent('SHELF_LABEL_MISSING', 'CLICKED')
    // After a failed request, printing goes on with whatever the dialog's second try yields.
    // Without items, or once another screen is in front, nothing is printed.
    const modItems = items.hasFailed ? await askAgain() : items.answer
    if (!modItems || !screen.inFront) return
    const [modular] = section.modulars
    void $printModLabel.start({
      modItems,
      department: modular!.modlrDeptNbr,
      name: nameOfModular(modular!),
    })
  }

  // The cast relies on the dialog resolving to what rightTap returns, so rightTap must keep
  // returning the items' request.
  const askAgain = () =>
    $kvAdvPopup.show({
      title: text('errText'),
      msg: text('errItemMod'),
      rightText: text('tryAgain'),
      rightTap: () => $oruLoading.during(items.ask()),
    }) as ReturnType<typeof items.ask>

  function finish() {
    logEvent('MOD_INTEGRITY_DONE', 'CLICKED')
    // A section that is sold fresh skips the top stock step and goes straight to its outs.
    void $stateLoader.go(isSoldFresh(section) ? 'sectionWorkScanOuts' : 'sectionWorkTopStock', {
      work: section,
    })
  }

  return { section, items, printLabels, finish }
}
