import { unlogged } from '@/ORU_Mobile/core/ask-back-end'
import type { Downstock, DownstockSection } from '../../services/adapters/downstock-adapter.service'
import { DownstockServices, type FindingResolution } from '../../services/downstock.service'

let underWay: Promise<unknown> = Promise.resolve()

/** Only then does the department's list lack what was worked. */
export const findingsArrived = () => underWay

/** Tells what has become of each finding, one scan of the shelves after the other. Nobody waits for it. */
export function postFindings({ zone, aisle, items }: DownstockSection) {
  const sessions = [...new Set(items.map(({ session }) => session))]
  underWay = Promise.all(
    sessions.map((session) => {
      const data = items.filter((item) => item.session === session).map(resolutionOf)
      return unlogged(DownstockServices.PostFindings, { zone, aisle, data }).catch((failure) =>
        console.error('the findings were not taken', failure),
      )
    }),
  )
}

function resolutionOf({ isMissing, finding: { x, y, section }, session }: Downstock): FindingResolution {
  const outcome = isMissing
    ? ({ feedback: 'NO TOP STOCK FOUND', status: 'REJECTED' } as const)
    : ({ status: 'CLOSED' } as const)
  return { ...outcome, resolveTime: Date.now(), x, y, section, session }
}
