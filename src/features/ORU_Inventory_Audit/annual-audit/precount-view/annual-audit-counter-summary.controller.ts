/*
 * Reads the list of counters, rounds their error values and sorts them so that those with errors
 * come first. The list is read again at each entry, and picking a counter passes the whole rounded
 * record to the detail screen.
 */
import { round10 } from '@/core/formats/helpers'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { tellAndLeave } from '@/kit/telling'
import { loggedInAudit } from '../../common/logged-in-audit'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { CounterErrors } from '../../services/progress.operations'
import { worstFirst } from './counters/worst-first'

/** The people who count for the service, each with the value of their errors. */
export function AnnualAuditCounterSummaryController(screen: Screen) {
  screen.header(() => ({ title: text('counterSummaryTxt') }))

  const byValue = worstFirst<CounterErrors>(({ counterId }) => counterId)
  const counters = useAnswer(screen, {
    async ask() {
      const found = await loggedInAudit(AnnualAuditServices.GetUsers, {})
      // Rounds to two decimals, so 12.347 becomes 12.35. This happens before the sort, so byValue
      // compares the rounded values.
      return found
        .map((counter) => ({ ...counter, errorValue: round10(counter.errorValue, -2) }))
        .sort((one, other) => Number(hasErrors(other)) - Number(hasErrors(one)) || byValue(one, other))
    },
    whenFailed: () => tellAndLeave(screen, text('errUnableToGetUsers')),
  })
  screen.onEntered(() => void counters.ask())

  return {
    counters,
    hasErrors,
    open: (counter: CounterErrors) =>
      $stateLoader.go('annualAuditInventoryCounterDetail', { state: 'ANNUAL', counter }),
  }
}

const hasErrors = ({ errorIndicator }: CounterErrors) => errorIndicator === 'Y'
