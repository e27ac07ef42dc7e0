import { askedBefore, unlessEmpty } from '@/back-end/service-error'
import { $kvServiceManager } from '@/core/requests-under-way'
import { text } from '@/core/text'
import { unlogged } from '@/kit/ask-back-end'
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
 * Sends what became of each open finding, with one request for each shelf scan. The associate goes on meanwhile. If
 * that fails, or if something has changed since, they can go back and send the findings again.
 */
export function postFindings(deptNbr: string, worked: DownstockSection) {
  const { zone, aisle } = worked
  const words = repeatable(`${zone}${aisle}`, () => postFindings(deptNbr, worked))
  function change() {
    const posting = postOpen(deptNbr, worked)
    underWay = Promise.allSettled([underWay, posting])
    return posting
  }
  void succeeds(words, change, 'errUpdates', { isQuiet: true })
}

async function postOpen(deptNbr: string, { zone, aisle, items }: DownstockSection) {
  const reading = unlogged(DownstockServices.GetDeptOutsLows, { deptNbr, forApp: true })
  const aisles = await askedBefore(reading)
  const sections = aisles.flatMap(({ categories }) => categories.flatMap(({ sections }) => sections))
  const found = new Set(sections.flatMap((section) => section.items.map(gapOf)))
  const isOpen = (item: Downstock) => found.has(gapOf(item))
  const done = items.filter((item) => !item.sent && !isOpen(item))
  const names = new Set(done.map(({ itemDesc }) => itemDesc))
  if (names.size) void tellNews(`${text('doneAlready')}\n\n${[...names].join('\n')}`)

  for (const item of done) item.sent = resolutionOf(item).status
  // An item that was reported as missing may have been found since.
  const news = items.filter((item) => isOpen(item) || item.sent !== resolutionOf(item).status)
  const sessions = [...new Set(news.map(({ session }) => session))]
  const posts = sessions.map(async (session) => {
    const own = news.filter((item) => item.session === session)
    const data = own.map(resolutionOf)
    for (const item of own) item.sent = 'unanswered'
    await unlessEmpty(unlogged(DownstockServices.PostFindings, { zone, aisle, data }), {})
    own.forEach((item, place) => (item.sent = data[place]!.status))
  })
  await Promise.all(posts)
}

/** Identifies a finding. */
const gapOf = ({ session, finding: { section, x, y } }: Downstock) => [session, section, x, y].join()

function resolutionOf({ isMissing, finding: { x, y, section }, session }: Downstock): FindingResolution {
  const outcome = isMissing
    ? ({ feedback: 'NO TOP STOCK FOUND', status: 'REJECTED' } as const)
    : ({ status: 'CLOSED' } as const)
  return { ...outcome, resolveTime: Date.now(), x, y, section, session }
}
