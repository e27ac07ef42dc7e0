/*
 * Fetches one counter's tags when the screen is entered, orders them with worstFirst and gives
 * them to the page together with the counter.
 */
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { logged } from '../../common/logged'
import { leaveWithout } from '../../common/refuse'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { TagErrors } from '../../services/progress.operations'
import { worstFirst } from './counters/worst-first'

/** The tags that somebody has counted for the service, and what the errors at each come to. */
export function AnnualAuditTagsCountedController(screen: Screen<'annualAuditTagsCounted'>) {
  // Must be supplied on navigation, as the counter detail screen does.
  const counter = screen.params.counter!
  screen.header(() => ({ title: String(counter.counterId) }))

  const tags = useAnswer(screen, {
    async ask() {
      const found = await logged(AnnualAuditServices.GetCountersCount, { counterId: counter.counterId })
      // sort reorders the fetched array itself; the callback tells worstFirst which id a tag has.
      return found.sort(worstFirst<TagErrors>(({ tagId }) => tagId))
    },
    whenFailed: leaveWithout(screen, 'counterSummaryFailed'),
  })
  screen.onEntered(() => void tags.ask())

  return { counter, tags }
}
