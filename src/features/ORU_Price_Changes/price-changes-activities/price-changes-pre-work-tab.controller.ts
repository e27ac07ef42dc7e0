import { computed } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { menuAction } from '../services/business-services/price-changes-context-menu.business-service'
import { goToCrossReferenceDetails } from './working/count-item'
import { useAisleWork } from './working/use-aisle-work'

/** What must be counted in an aisle before its prices can change. */
export function PriceChangesPreWorkTabController(screen: Screen<'price-changes-pre-work-tab'>) {
  /** Once, with nothing left to count, the next tab opens by itself. */
  let hasMovedOn = false
  const { pending, tabs, choose, openTab, count } = useAisleWork(screen, 'preWork', {
    whenEntered({ counts }) {
      if (counts.preWork || hasMovedOn) return
      hasMovedOn = true
      openTab('print')
    },
  })

  screen.header(() => ({ title: text('priceChanges'), actions: [menuAction()] }))

  return {
    pending,
    tabs,
    choose,
    /** A section, or one of its items. */
    rows: computed(() =>
      (pending.answer?.retailGroups ?? []).flatMap(({ modularSections }) =>
        modularSections.flatMap((section) => [
          { section, item: undefined },
          ...section.items.map((item) => ({ section, item })),
        ]),
      ),
    ),
    count,
    showCrossReference: goToCrossReferenceDetails,
  }
}
