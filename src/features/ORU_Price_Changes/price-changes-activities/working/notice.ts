import type { TextKey } from '@/core/text'
import type { PendingExceptionList } from '../../services/adapters/pending-exceptions'
import type { Outcome } from './activate-all'

type Counts = PendingExceptionList['counts']

interface Situation {
  outcome: Outcome
  isSingle: boolean
  /** What waited in the tabs. */
  before: Counts
  /** What waits now, unless the list could not be loaded anew. */
  now?: Counts
  isGroupDone: boolean
}

interface Notice {
  key: TextKey
  isFailure?: true
  duration?: number
  /** Where the work goes on. */
  next?: 'aisles' | 'preWork'
}

const LONG_MS = 6000

/** The one thing that is said after an activation that nothing has stopped. */
export function noticeOf({ outcome, isSingle, before, now, isGroupDone }: Situation): Notice {
  const { hasFailures, activated, gone } = outcome
  if (hasFailures)
    return { key: isSingle ? 'failedToActivateItem' : 'someItemsFailedToActivate', isFailure: true }
  if (now) {
    if (!now.print && !now.preWork) return { key: 'aisleCompleted', next: 'aisles' }
    const morePreWork = hasGrown(now.preWork, before.preWork)
    const morePrint = hasGrown(now.print, before.print, activated.length + gone.length)
    if (morePreWork && morePrint)
      return { key: 'additionalItemsLoadedIntoPreWorkAndPrintTabs', duration: LONG_MS }
    if (morePreWork) return { key: 'additionalItemsLoadedIntoPreWorkTab', duration: LONG_MS }
    if (morePrint) return { key: 'additionalItemsLoadedIntoPrintTab', duration: LONG_MS }
    if (!now.print) return { key: 'printTabCompletedCompletePreWorkToFinishAisle', next: 'preWork' }
    if (isGroupDone) return { key: 'retailGroupCompleted' }
  }
  return { key: isSingle ? 'itemActivated' : 'selectedModularSectionsCompleted' }
}

/** From a thousand on, nobody counts. */
const MOST = 1000

const hasGrown = (now: number, before: number, done = 0) =>
  now > 0 && now < MOST && now > Math.min(before, MOST) - done
