/*
 * Shows the figures of the one counter handed over in the screen's parameters and leads on to the
 * tags they counted. The answer is a list of which the first entry is used, so an empty list is
 * reported separately from an answer that has not arrived.
 */
import { computed } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { loggedInAudit } from '../../common/logged-in-audit'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { useCounter } from './counters/use-counter'

/** How much one of the service's counters has counted, and with how many errors. */
export function AnnualAuditInventoryCounterDetailController(
  screen: Screen<'annualAuditInventoryCounterDetail'>,
) {
  const { state } = screen.params
  const counter = screen.params.counter!
  const summary = useCounter(screen, counter, () =>
    loggedInAudit(AnnualAuditServices.GetCounterDetail, { counterId: counter.counterId }),
  )

  return {
    counter,
    isEmpty: computed(() => summary.answer?.length === 0),
    figures: computed(() => summary.answer?.[0]),
    viewTags: () => $stateLoader.go('annualAuditTagsCounted', { state, counter }),
  }
}
