/*
 * Gives both tabs of an aisle the same list of work, tab bar and way to switch. The screen's
 * parameters name the aisle, and the tab adds its own part of the query. Each tab's callbacks are
 * passed on to the list.
 */
import { computed } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import type { PendingExceptionList } from '../../services/adapters/pending-exceptions'
import {
  PriceChangesConfigurationService,
  type ActivityTab,
} from '../../services/business-services/price-changes-configuration.business-service'
import { roughly } from '../../services/rough-count'
import { usePendingWork } from './use-pending-work'

const places = { preWork: 'price-changes-pre-work-tab', print: 'price-changes-print-tab' } as const
/**
 * Leaving the aisle uses these to go back past both tabs at once.
 */
export const tabPlaces = Object.values(places)

type TabScreen = Screen<'price-changes-pre-work-tab' | 'price-changes-print-tab'>

/** What the two tabs of an aisle have in common. */
export function useAisleWork(
  screen: TabScreen,
  tab: ActivityTab,
  when: {
    /**
     * This runs for every answered list, also when the associate reloads the open tab, so it must
     * cope with being called repeatedly.
     */
    whenLoaded?: (list: PendingExceptionList) => void
    whenEntered?: (list: PendingExceptionList) => void
  },
) {
  const { deptNum, aisle, aisleZone: zone } = screen.params
  const { pending, count } = usePendingWork(screen, {
    query: { ...PriceChangesConfigurationService.queryOf(tab), deptNum, zone, aisle, noLocation: !aisle },
    ...when,
  })

  // The other tab gets a copy of the same parameters, so it opens for the same department, aisle
  // and zone.
  const openTab = (other: ActivityTab) => void $stateLoader.go(places[other], { ...screen.params })

  return {
    pending,
    tabs: computed(() => [
      { name: 'preWork' as const, text: text('preWork'), count: badge(pending.answer?.counts.preWork) },
      {
        name: 'print' as const,
        text: text('print').toUpperCase(),
        count: badge(pending.answer?.counts.print),
      },
    ]),
    openTab,
    /** Choosing the open tab reloads it. */
    choose: (chosen: ActivityTab) => (chosen === tab ? void pending.ask() : openTab(chosen)),
    count,
  }
}

/**
 * Before the first answer there is no count, and it is treated as 0.
 */
const badge = (count = 0) => roughly(count) || undefined
