import { wasCancelled, wasRefused, type ServiceError } from '@/back-end/service-error'
import { $oruLoading, type WaitOptions } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user, type UserDetails } from '@/core/user'
import { report, type WhenFailed } from './ask-back-end'
import { askYesOrNo } from './dialogs/adv-popup'

/** The associate has to read it. */
export const UNCLEAR_MS = 12_000

interface ChangeOptions extends WaitOptions {
  /** Asks anew for what is shown. For a change of which nobody knows how it ended. */
  lookAgain?: () => unknown
  /** The associate goes on meanwhile. */
  isQuiet?: boolean
  /** Whose change it is, where it followed another one: they may have left meanwhile. */
  changer?: UserDetails
  /** Says this together with what came of other changes, where one message would cover the other. */
  tellUnclear?: (said: string) => void
}

/**
 * Waits for a change of what has this name, and answers whether it came about. Otherwise the associate is told: why the
 * back end refused it, or that it may have been recorded all the same, also after their own "Cancel". Whoever signs in
 * meanwhile has nothing to do with it: for them, nothing came about.
 */
export async function succeeds(
  name: string | number,
  change: Promise<unknown>,
  whenRefused: WhenFailed,
  { lookAgain, isQuiet, changer = user.getUser(), tellUnclear: tell = say, ...wait }: ChangeOptions = {},
): Promise<boolean> {
  try {
    await (isQuiet ? change : $oruLoading.during(change, { isChange: true, ...wait }))
    return user.getUser() === changer
  } catch (failure) {
    if (user.getUser() !== changer || wasNeverSent(failure)) return false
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
