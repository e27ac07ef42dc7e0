import { unlessEmpty } from '@/back-end/service-error'
import { $kvServiceManager } from '@/core/requests-under-way'
import { unlogged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import type { Downstock, DownstockSection } from '../../services/adapters/downstock-adapter.service'
import { DownstockServices, type FindingResolution } from '../../services/downstock.service'

let underWay: Promise<unknown> = Promise.resolve()

/** Only then does the department's list lack what was worked. Whoever gives up waiting need not do so again. */
export async function findingsArrived() {
  try {
    await $kvServiceManager.orCancelled(underWay)
  } catch (givenUp) {
    underWay = Promise.resolve()
    throw givenUp
  }
}

/**
 * Tells what has become of each finding, one scan of the shelves after the other. Nobody waits for it, not
 * even the next associate. Whoever hears that it failed can go back and send it again.
 */
export function postFindings(worked: DownstockSection) {
  const { zone, aisle, items } = worked
  const sessions = [...new Set(items.map(({ session }) => session))]
  const posts = sessions.map((session) => {
    const data = items.filter((item) => item.session === session).map(resolutionOf)
    return unlessEmpty(unlogged(DownstockServices.PostFindings, { zone, aisle, data }), {})
  })
  const words = repeatable(`${zone}${aisle}`, () => postFindings(worked))
  void succeeds(words, Promise.all(posts), 'errUpdates', { isAside: true })
  underWay = Promise.allSettled([underWay, ...posts])
}

function resolutionOf({ isMissing, finding: { x, y, section }, session }: Downstock): FindingResolution {
  const outcome = isMissing
    ? ({ feedback: 'NO TOP STOCK FOUND', status: 'REJECTED' } as const)
    : ({ status: 'CLOSED' } as const)
  return { ...outcome, resolveTime: Date.now(), x, y, section, session }
}
