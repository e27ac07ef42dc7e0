/*
 * Sends former changes while the loading display is on, and tells the caller how it ended. An
 * array means that it can go on, and is empty if the changes were forgotten after a failure.
 * `undefined` means a cancelled request or a yes to recording again; the changes are then not
 * forgotten.
 */
import { wasCancelled } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { askYesOrNo } from './dialogs/adv-popup'

/** Takes the place of `settled` until the last kind of changes has moved on. */
export async function settled<Sent>(
  name: string | number,
  changes: {
    settle: (...about: (string | number)[]) => Promise<Sent[]>
    forget: (...about: (string | number)[]) => void
  },
  ...about: (string | number)[]
): Promise<Sent[] | undefined> {
  try {
    return await $oruLoading.during(changes.settle(...about), { isChange: true })
  } catch (failure) {
    if (wasCancelled(failure)) return
    if (await askYesOrNo(String(name), text('recordAgain'))) return
    changes.forget(...about)
    return []
  }
}
