import { computed } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { menuAction } from '../services/business-services/price-changes-context-menu.business-service'
import { goToCrossReferenceDetails } from './working/count-item'
import { useAisleWork } from './working/use-aisle-work'

/** Lists what must be counted in an aisle before its prices can change. */
export function PriceChangesPreWorkTabController(screen: Screen<'price-changes-pre-work-tab'>) {
  /** If nothing is left to count, the print tab opens by itself, but only once. */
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
    /** Each row is a section, or one of its items. */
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
