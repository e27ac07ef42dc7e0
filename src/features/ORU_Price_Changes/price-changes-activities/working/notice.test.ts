/*
 * Checks which message follows from the counts before and after an activation of three items
 * without failures.
 */
import { expect, test } from 'vitest'
import type { PendingExceptionItem } from '../../services/adapters/pending-exceptions'
import { noticeOf } from './notice'

// Each pair is [preWork, print]. From 12 to print, three activated items leave 9, so 9 is no
// growth, but 10 means that one was added.
test.each([
  ['both tabs are empty', [0, 12], [0, 0], 'aisleCompleted'],
  ['three of twelve are done, and ten are left', [0, 12], [0, 10], 'additionalItemsLoadedIntoPrintTab'],
  ['three of twelve are done, and nine are left', [0, 12], [0, 9], 'selectedModularSectionsCompleted'],
  ['growth beyond a thousand is not reported', [0, 1500], [0, 1500], 'selectedModularSectionsCompleted'],
  ['more items need a count', [1, 3], [2, 0], 'additionalItemsLoadedIntoPreWorkTab'],
  ['both tabs have more items', [1, 3], [2, 3], 'additionalItemsLoadedIntoPreWorkAndPrintTabs'],
  ['only counts are left', [2, 3], [2, 0], 'printTabCompletedCompletePreWorkToFinishAisle'],
  ['the list failed to reload', [0, 12], undefined, 'selectedModularSectionsCompleted'],
])('%s', (_, before, now, key) => {
  const counts = ([preWork = 0, print = 0]: number[]) => ({ preWork, print })
  // Only the length of this array matters to the notice, so its places stay empty.
  const activated = Array<PendingExceptionItem>(3)
  const outcome = { activated, gone: [], hasFailures: false }
  const situation = { outcome, isSingle: false, isGroupDone: false, before: counts(before) }
  expect(noticeOf({ ...situation, now: now && counts(now) }).key).toBe(key)
})
