import { wasCancelled, wasRefused, type ServiceError } from '@/back-end/service-error'
import { $oruLoading, type WaitOptions } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { untilHandedOver } from '@/core/user'
import { report, type WhenFailed } from './ask-back-end'
import { askYesOrNo } from './dialogs/adv-popup'

/** The associate has to read it. */
export const UNCLEAR_MS = 12_000

interface ChangeOptions extends WaitOptions {
  /** Asks anew for what is shown. For a change of which nobody knows how it ended. */
  lookAgain?: () => unknown
  /** The associate goes on working meanwhile, but nobody else is signed in before the change has ended. */
  isQuiet?: boolean
  /** Holds up neither this associate nor the next one, who is not told how it ended. For prints, say. */
  isAside?: boolean
  /** Says this together with what came of other changes, where one message would cover the other. */
  tellUnclear?: (said: string) => void
}

/**
 * Waits for a change of what has this name, and answers whether it came about. Otherwise the associate is told: why the
 * back end refused it, or that it may have been recorded all the same, also after their own "Cancel".
 */
export async function succeeds(
  name: string | number,
  change: Promise<unknown>,
  whenRefused: WhenFailed,
  { lookAgain, isQuiet, isAside, tellUnclear: tell = say, ...wait }: ChangeOptions = {},
): Promise<boolean> {
  try {
    if (isAside) await untilHandedOver(change)
    else if (isQuiet) await $oruLoading.quietly(change)
    else await $oruLoading.during(change, { isChange: true, ...wait })
    return true
  } catch (failure) {
    if (wasNeverSent(failure)) return false
    if (wasRefused(failure)) report(failure, whenRefused)
    else {
      tell(unclear(name))
      void lookAgain?.()
    }
    return false
  }
}

/** For a change of several steps, which tells by itself how it ended. */
export const tellUnclear = (name: string | number) => say(unclear(name))

const unclear = (name: string | number) => text('mayBeRecorded', { '^^^': name })
const say = (said: string) => $kvToastr.warning(said, UNCLEAR_MS)

/** Given up before it left the device. */
const wasNeverSent = (failure: unknown) => wasCancelled(failure) && !!(failure as ServiceError).unsent

/**
 * What former changes of the same came to, before it is changed again. Where nobody can tell, the associate decides:
 * nothing is answered when they leave it as it is.
 */
export async function settled<Sent>(
  name: string | number,
  changes: {
    settle: (...about: (string | number)[]) => Promise<Sent[]>
    forget: (...about: (string | number)[]) => void
  },
  ...about: (string | number)[]
): Promise<Sent[] | undefined> {
  try {
    // Whoever left now would never hear of them.
    return await $oruLoading.during(changes.settle(...about), { isChange: true })
  } catch (failure) {
    if (wasCancelled(failure)) return
    if (!(await askYesOrNo(String(name), text('recordAgain')))) return
    changes.forget(...about)
    return []
  }
}
