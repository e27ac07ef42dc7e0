import type { Change, State, Unsettled } from '@/back-end/changes-in-doubt'
import { wasCancelled, wasOffline, wasRefused, type ServiceError } from '@/back-end/service-error'
import { $oruLoading, type WaitOptions } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { untilHandedOver } from '@/core/user'
import { report, type WhenFailed } from './ask-back-end'
import { $kvAdvPopup, askYesOrNo } from './dialogs/adv-popup'

/** The associate has to read it. */
export const UNCLEAR_MS = 12_000

/**
 * A change in words, and what the associate can do when nobody answers it. There are three kinds of changes: see
 * `repeatable`, `seenAt` and `asked`.
 */
export interface Words {
  /** What is sent: "12 Rolled Oats into 001/001/002". */
  name: string | number
  hint: string
  /** Sends it again. */
  again?: () => unknown
}

/**
 * A change that does no harm when it is made twice, such as a count. What was entered stays on the screen with its
 * button. A change without such a button is offered again in the message.
 */
export const repeatable = (name: string | number, again?: () => unknown): Words => ({
  name,
  hint: text('doItAgain'),
  again,
})

/** A change that the associate can look up, in a bin or on a screen. */
export const seenAt = (name: string | number, place: string): Words => ({
  name,
  hint: text('checkBefore', { '^^^': place }),
})

/** A change that the associate can't look up. The app finds out before the same is sent again, or asks: see `settled`. */
export const asked = (name: string | number): Words => ({ name, hint: text('asksBefore') })

interface ChangeOptions extends WaitOptions {
  /** Reads what is shown again, when nobody knows how the change ended. */
  lookAgain?: () => unknown
  /** The associate goes on working meanwhile, but nobody else is signed in before the change has ended. */
  isQuiet?: boolean
  /** Holds up neither this associate nor the next one, who is not told how it ended. For prints, say. */
  isAside?: boolean
  /** Takes the words for a change without an answer, to say them together with the outcome of other changes. */
  tellUnclear?: (said: string) => void
}

/**
 * Waits for a change and answers whether it was made. If not, the associate is told why the back end refused it, or, when
 * no answer came, that it may have been recorded: also after their own "Cancel".
 */
export async function succeeds(
  words: Words,
  change: Promise<unknown>,
  whenRefused: WhenFailed,
  { lookAgain, isQuiet, isAside, tellUnclear: tell, ...wait }: ChangeOptions = {},
): Promise<boolean> {
  if (!isQuiet && !isAside) $kvToastr.forgetFailures()
  try {
    if (isAside) await untilHandedOver(change)
    else if (isQuiet) await $oruLoading.quietly(change)
    else await $oruLoading.during(change, { isChange: true, ...wait })
    return true
  } catch (failure) {
    if (wasNeverSent(failure)) return false
    if (wasRefused(failure)) report(failure, whenRefused)
    else {
      if (tell) tell(unclear(words))
      else tellUnclear(words)
      void lookAgain?.()
    }
    return false
  }
}

/** For a change of several steps that tells by itself how it ended. */
export function tellUnclear(words: Words) {
  const { again } = words
  $kvToastr.warning(unclear(words), UNCLEAR_MS, again && { text: text('tryAgain'), onTap: again })
}

const unclear = ({ name, hint }: Words) => `${text('mayBeRecorded', { '^^^': name })} ${hint}`

/** The associate gave up before the change left the device. */
const wasNeverSent = (failure: unknown) => wasCancelled(failure) && !!(failure as ServiceError).unsent

interface Doubts<Sent> {
  settle: (...about: Change['about'][]) => Promise<Sent[]>
  forget: (...about: Change['about'][]) => void
}

/**
 * Finds out what became of former changes of the same things, before they are changed again. Answers those that were
 * made. Where the back end can't tell, the associate decides. Answers nothing when they leave that open: then nothing
 * may be sent.
 */
export async function settled<Sent extends Change>(
  changes: Doubts<Sent>,
  ...about: Change['about'][]
): Promise<Sent[] | undefined> {
  const confirmed: Sent[] = []
  /** The associate's answers count once all is clear: until then each change stays in doubt. */
  const decided = new Set<string>()
  for (;;) {
    try {
      const open = about.filter((one) => !decided.has(String(one)))
      const made = await $oruLoading.during(changes.settle(...open), { isChange: true })
      changes.forget(...decided)
      const known = [...confirmed, ...made]
      // The warning that they may have been made is over.
      if (known.length) $kvToastr.forgetFailures()
      return known
    } catch (failure) {
      if (wasCancelled(failure)) return
      // Nothing could be sent now, and later on the back end may tell.
      if (wasOffline(failure)) return void report(failure, 'noConnection')
      const { unsettled, others = [], now } = failure as Unsettled<Sent>
      const more = others.length ? ` (+${others.length})` : ''
      const isMade = await askWhetherMade({ ...unsettled, name: unsettled.name + more }, now)
      if (isMade === undefined) return
      const answered = [unsettled, ...others]
      if (isMade) confirmed.push(...answered)
      for (const one of answered) decided.add(String(one.about))
    }
  }
}

/** Names what turns out to have been made without an answer. */
export function tellMade(made: readonly Change[]) {
  const lines = made.map(({ name }) => text('wasRecorded', { '^^^': name }))
  if (lines.length) $kvToastr.success(lines.join('\n'), 5000)
}

/** A colleague may have changed the same thing: then both figures help to decide. */
const askWhetherMade = ({ name, before, after }: Change, now?: State) =>
  $kvAdvPopup.show({
    title: name,
    msg:
      now === undefined
        ? text('recordAgain')
        : text('colleagueWorked', { '^^^': String(before), '###': String(after), $$$: String(now) }),
    leftText: text('isRecorded'),
    leftTap: () => true,
    rightText: text('recordIt'),
    rightTap: () => false,
  }) as Promise<boolean | undefined>

/**
 * For quantities that add up: once `settled` has found that so much was recorded unheard, the associate may mean as much
 * again, or only the second try of it.
 */
export const isWantedToo = async (name: string, recorded: number, more: number) =>
  !recorded || !!(await askYesOrNo(name, text('recordMore', { '<before>': recorded, '<more>': more })))
