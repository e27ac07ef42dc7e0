import { text } from '@/core/text'
import { isStillTrue } from '@/kit/still-true'
import type { PrecountTaskStatus } from '../services/prep.operations'
import { nameOfTask, type CountTaskLocation } from './count-task'
import { precountsAt } from './new-precounts'
import { refuseInPopup } from './refuse'

export const labelOf = ({ task }: PrecountTaskStatus) => task.barcodeId

/**
 * Comes before a new precount is handed in. Two associates may count a new place at once, since it has no task to lock:
 * both counts would add up. Answers the precounts of the place, or nothing when a colleague has made one there since the
 * count began: then the associate decides.
 */
export async function precountsAsSeen(task: CountTaskLocation): Promise<PrecountTaskStatus[] | undefined> {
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
    whenFailed: () => void refuseInPopup('errSubmitCount'),
  })
  return isSeen ? there : undefined
}
