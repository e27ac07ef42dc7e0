/*
 * Turns the back end's counts into named progress entries for precounts and audits, both for a
 * whole summary and for each fixture type, and puts an entry's status into words.
 */
import { text, textOrWords } from '@/core/text'
import type { FixturePrepStatus, PrepCounts } from '../../../services/prep.operations'

/** The progress of one kind of work. */
export interface Progress {
  name: string
  done: number
  total: number
}

export const progressOf = (counts: PrepCounts): Progress[] => [
  { name: text('precountTxt'), done: counts.precountCompleted, total: counts.precountTotal },
  { name: text('audits'), done: counts.auditCompleted, total: counts.auditTotal },
]

export function statusOf({ done, total }: Progress) {
  // Zero is tested first, so 0 of 0 is not started although both numbers are equal. With 2 of 2
  // the work is complete, and with 12 of 20 in progress.
  if (!done) return text('notStartedTxt')
  return text(done === total ? 'completeTxt' : 'inProgressTxt')
}

/** Names the fixture types and sorts them by name. "Other" comes last. */
export const namedFixtures = (list: readonly FixturePrepStatus[]) =>
  list
    .map((counts) => ({
      fixtureType: counts.fixtureType,
      name: textOrWords(counts.fixtureType.toLowerCase()),
      progress: progressOf(counts),
    }))
    .sort((one, other) => Number(isOther(one)) - Number(isOther(other)) || (one.name < other.name ? -1 : 1))

const isOther = ({ fixtureType }: { fixtureType: string }) => fixtureType.toLowerCase() === 'other'
