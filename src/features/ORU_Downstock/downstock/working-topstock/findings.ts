import { unlessEmpty } from '@/back-end/service-error'
import { $kvServiceManager } from '@/core/requests-under-way'
import { answerTo, unlogged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { tellNews } from '@/kit/still-true'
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
 * Tells what has become of each finding that is still open, one scan of the shelves after the other. Nobody waits for
 * it, not even the next associate. Whoever hears that it failed can go back and send it again. Answers false when nobody
 * could tell what is open: then nothing is sent.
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

/** Tells one finding from all others. */
const gapOf = ({ session, finding: { section, x, y } }: Downstock) => [session, section, x, y].join()

function resolutionOf({ isMissing, finding: { x, y, section }, session }: Downstock): FindingResolution {
  const outcome = isMissing
    ? ({ feedback: 'NO TOP STOCK FOUND', status: 'REJECTED' } as const)
    : ({ status: 'CLOSED' } as const)
  return { ...outcome, resolveTime: Date.now(), x, y, section, session }
}
