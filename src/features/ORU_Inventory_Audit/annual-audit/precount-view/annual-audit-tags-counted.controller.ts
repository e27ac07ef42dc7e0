import type { Screen } from '@/core/screens/screen'
import { loggedInAudit } from '../../common/logged-in-audit'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { TagErrors } from '../../services/progress.operations'
import { useCounter } from './counters/use-counter'
import { worstFirst } from './counters/worst-first'

/** The tags that one of the service's counters has counted, each with the value of its errors. */
export function AnnualAuditTagsCountedController(screen: Screen<'annualAuditTagsCounted'>) {
  const counter = screen.params.counter!
  const tags = useCounter(screen, counter, async () => {
    const found = await loggedInAudit(AnnualAuditServices.GetCountersCount, { counterId: counter.counterId })
    return found.sort(worstFirst<TagErrors>(({ tagId }) => tagId))
  })

  return { counter, tags }
}
