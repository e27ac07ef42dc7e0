/*
 * Asks the back end for one counter's figures when the screen is entered, and hands them to the
 * page with a way on to that counter's tags. A failed request is left to leaveWithout.
 */
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { logged } from '../../common/logged'
import { leaveWithout } from '../../common/refuse'
import { AnnualAuditServices } from '../../services/annualAudit.service'

/** How much somebody has counted for the service, and how well. */
export function AnnualAuditInventoryCounterDetailController(
  screen: Screen<'annualAuditInventoryCounterDetail'>,
) {
  const { state } = screen.params
  // The `!` checks nothing at run time, so whoever navigates here must pass a counter.
  const counter = screen.params.counter!
  screen.header(() => ({ title: String(counter.counterId) }))

  const figures = useAnswer(screen, {
    ask: () => logged(AnnualAuditServices.GetCounterDetail, { counterId: counter.counterId }),
    whenFailed: leaveWithout(screen, 'counterSummaryFailed'),
  })
  screen.onEntered(() => void figures.ask())

  return { counter, figures, viewTags: () => $stateLoader.go('annualAuditTagsCounted', { state, counter }) }
}
