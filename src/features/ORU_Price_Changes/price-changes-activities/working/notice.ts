import type { TextKey } from '@/core/text'
import type { PendingExceptionList } from '../../services/adapters/pending-exceptions'
import { MANY } from '../../services/rough-count'
import type { Outcome } from './activate-all'

type Counts = PendingExceptionList['counts']

interface Situation {
  outcome: Outcome
  isSingle: boolean
  /** The number of items in each tab before the activation. */
  before: Counts
  /** The number of items in each tab now. Missing if the list failed to reload. */
  now?: Counts
  isGroupDone: boolean
}

interface Notice {
  key: TextKey
  isFailure?: true
  duration?: number
  /** The screen where the associate continues. */
  next?: 'aisles' | 'preWork'
}

const LONG_MS = 6000

/** Chooses the one message to show after an activation that was not stopped. */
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

/** The tabs don't show how a number grows beyond "1000+", so that is not reported. */
const hasGrown = (now: number, before: number, done = 0) =>
  now > 0 && now < MANY && now > Math.min(before, MANY) - done
