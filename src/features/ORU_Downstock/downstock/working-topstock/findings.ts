import { unlessEmpty } from '@/back-end/service-error'
import { $kvServiceManager } from '@/core/requests-under-way'
import { answerTo, unlogged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { tellNews } from '@/kit/still-true'
import type { Downstock, DownstockSection } from '../../services/adapters/downstock-adapter.service'
import { DownstockServices, type FindingResolution } from '../../services/downstock.service'

let underWay: Promise<unknown> = Promise.resolve()

/**
 * Waits until the findings have been sent, as the back end lists the finished items until then. After the associate
 * has cancelled this wait, the next call doesn't wait for the same findings.
 */
export async function findingsArrived() {
  try {
    await $kvServiceManager.orCancelled(underWay)
  } catch (givenUp) {
    underWay = Promise.resolve()
    throw givenUp
  }
}

/**
 * Sends what became of each open finding, with one request for each shelf scan. The requests run in the background
 * and don't delay a handover of the device. If one fails, the associate can go back and send the findings again.
 * Returns false if the list of open findings couldn't be loaded; nothing is sent then.
 */
export async function postFindings(deptNbr: string, worked: DownstockSection): Promise<boolean> {
  const { zone, aisle, items } = worked
  const aisles = await answerTo(unlogged(DownstockServices.GetDeptOutsLows, { deptNbr }), 'errUpdates', {
    isChange: true,
  })
  if (!aisles) return false
  const sections = aisles.flatMap(({ categories }) => categories.flatMap(({ sections }) => sections))
  const found = new Set(sections.flatMap((section) => section.items.map(gapOf)))
  const open = items.filter((item) => found.has(gapOf(item)))
  const done = items.filter((item) => !item.isSent && !open.includes(item))
  if (done.length) void tellNews([...new Set(done.map(({ itemDesc }) => itemDesc))].join('\n'))

  const sessions = [...new Set(open.map(({ session }) => session))]
  const posts = sessions.map((session) => {
    const data = open.filter((item) => item.session === session).map(resolutionOf)
    return unlessEmpty(unlogged(DownstockServices.PostFindings, { zone, aisle, data }), {})
  })
  const words = repeatable(`${zone}${aisle}`, () => postFindings(deptNbr, worked))
  void succeeds(words, Promise.all(posts), 'errUpdates', { isAside: true })
  underWay = Promise.allSettled([underWay, ...posts])
  for (const item of items) item.isSent = true
  return true
}

/** Identifies a finding. */
const gapOf = ({ session, finding: { section, x, y } }: Downstock) => [session, section, x, y].join()

function resolutionOf({ isMissing, finding: { x, y, section }, session }: Downstock): FindingResolution {
  const outcome = isMissing
    ? ({ feedback: 'NO TOP STOCK FOUND', status: 'REJECTED' } as const)
    : ({ status: 'CLOSED' } as const)
  return { ...outcome, resolveTime: Date.now(), x, y, section, session }
}
