import { text, type TextKey } from '@/core/text'
import { isStillTrue } from '@/kit/still-true'
import type { PrecountTaskStatus } from '../services/prep.operations'
import { nameOfTask, type CountTaskLocation } from './count-task'
import { precountsAt } from './new-precounts'
import { refuseInPopup } from './refuse'

export const labelOf = ({ task }: PrecountTaskStatus) => task.barcodeId

/**
 * Checks, before a new precount is submitted or assigned, that no colleague has added one at the same place since the
 * associate began. A new place has no task to lock, and two counts of it would add up. Returns the precounts of the
 * place, or undefined if a colleague has added one. The associate is told, and decides whether to submit anyway.
 */
export async function precountsAsSeen(
  task: CountTaskLocation,
  whenFailed: TextKey = 'errSubmitCount',
): Promise<PrecountTaskStatus[] | undefined> {
  let there: PrecountTaskStatus[] = []
  const isSeen = await isStillTrue<(string | undefined)[]>({
    shown: [],
    async read() {
      there = await precountsAt({ ...task, location: task.location ?? '' })
      return there.map(labelOf).filter((label) => !task.seen?.includes(label))
    },
    whenNew() {
      task.seen = there.map(labelOf)
      return text('precountIsThere', { '^^^': nameOfTask(task) })
    },
    whenFailed: () => void refuseInPopup(whenFailed),
  })
  return isSeen ? there : undefined
}
