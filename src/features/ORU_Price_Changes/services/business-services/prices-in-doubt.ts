import { changesInDoubt, type Change, type Unsettled } from '@/back-end/changes-in-doubt'
import { wasCancelled } from '@/back-end/service-error'
import { $kvServiceManager } from '@/core/requests-under-way'

interface Rules<Sent> {
  /** The name for this kind of change. */
  name: string
  /** Asks the store whether the change has taken effect. */
  isMade: (sent: Sent) => Promise<boolean>
}

const LOOK_EVERY_MS = 4000

/**
 * Changes of prices. None is sent again while an earlier request may still reach the store. A late one could undo a
 * newer price, and nobody would notice.
 */
export function pricesInDoubt<Sent extends Change>({ name, isMade }: Rules<Sent>) {
  const changes = changesInDoubt<Sent>({ name, now: isMade })
  return {
    ...changes,

    make: <T>(sent: Sent, send: () => Promise<T>) =>
      changes.make({ ...sent, before: false, after: true }, send),

    /** Like `settle`, but waits until the outcome is known. Throws if the store doesn't reply. */
    async untilSettled(about: Change['about']): Promise<Sent[]> {
      for (;;) {
        try {
          return await changes.settle(about)
        } catch (failure) {
          if (wasCancelled(failure)) throw failure
          await isMade((failure as Unsettled<Sent>).unsettled)
          await $kvServiceManager.orCancelled(new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS)))
        }
      }
    },
  }
}
