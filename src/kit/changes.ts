import type { Change, State, Unsettled } from '@/back-end/changes-in-doubt'
import { wasCancelled, wasOffline, wasRefused, type ServiceError } from '@/back-end/service-error'
import { $oruLoading, type WaitOptions } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { untilHandedOver } from '@/core/user'
import { report, type WhenFailed } from './ask-back-end'
import { $kvAdvPopup, askYesOrNo } from './dialogs/adv-popup'

/** How long the warning about an unknown outcome is shown. It is long, because the associate has to read it. */
export const UNCLEAR_MS = 12_000

/**
 * The name of a change, and what the associate can do if the back end does not answer. There are three kinds of
 * changes. Create these words with `repeatable`, `seenAt` or `asked`.
 */
export interface Words {
  /** What is sent, such as "12 Rolled Oats into 001/001/002". */
  name: string | number
  hint: string
  /** Sends it again. */
  again?: () => unknown
}

/**
 * A change that does no harm if it is made twice, such as a count. Usually the entry is still on the screen, with the
 * button to send it again. Where there is no such button, hand over `again`, and the message offers it.
 */
export const repeatable = (name: string | number, again?: () => unknown): Words => ({
  name,
  hint: text('doItAgain'),
  again,
})

/** A change that the associate can check, in a bin or on a screen. `place` says where. */
export const seenAt = (name: string | number, place: string): Words => ({
  name,
  hint: text('checkBefore', { '^^^': place }),
})

/** A change that the associate can't check. Before it is sent again, `settled` finds out whether it was made. */
export const asked = (name: string | number): Words => ({ name, hint: text('asksBefore') })

interface ChangeOptions extends WaitOptions {
  /** Reads the data on the screen again if the outcome of the change is unknown. */
  lookAgain?: () => unknown
  /** Lets the associate go on working. The next associate is signed in only after the change has ended. */
  isQuiet?: boolean
  /** For prints and the like: holds up neither this associate nor the next one, who is not told how it ended. */
  isAside?: boolean
  /** Takes the warning about an unknown outcome, so that the caller can show it together with other messages. */
  tellUnclear?: (said: string) => void
}

/**
 * Makes a change, and returns whether it was made. `change` does all that the associate has asked for by their tap,
 * including what has to be read first. Nothing ends it half-way: the back key, links and the next associate wait. If
 * that shows that nothing should be sent, tell the associate why, and call `giveUp`.
 *
 * If the back end refused the change, the associate reads why. If there was no answer, they read that the change may
 * have been recorded. That also happens after their own "Cancel".
 */
export const succeeds = async (...change: Parameters<typeof answerToChange>) =>
  !!(await answerToChange(...change))

/** Does the same as `succeeds`, and returns what the change has resolved to. Undefined if it was not made. */
export async function answerToChange<T>(
  words: Words,
  change: () => Promise<T>,
  whenRefused: WhenFailed,
  { lookAgain, isQuiet, isAside, tellUnclear: tell, ...wait }: ChangeOptions = {},
): Promise<{ answer: T } | undefined> {
  if (!isQuiet && !isAside) $kvToastr.forgetFailures()
  const whenHandedIn = screens.handingIn()
  const making = change()
  try {
    if (isAside) return { answer: await untilHandedOver(making) }
    const answer = await (isQuiet
      ? $oruLoading.quietly(making)
      : $oruLoading.during(making, { isChange: true, ...wait }))
    whenHandedIn()
    return { answer }
  } catch (failure) {
    if (wasNeverSent(failure)) return
    if (wasRefused(failure)) report(failure, whenRefused)
    else {
      if (tell) tell(unclear(words))
      else tellUnclear(words)
      void lookAgain?.()
    }
  }
}

/** Warns that the outcome of a change is unknown. `succeeds` does this by itself. */
export function tellUnclear(words: Words) {
  const { again } = words
  $kvToastr.warning(unclear(words), UNCLEAR_MS, again && { text: text('tryAgain'), onTap: again })
}

/**
 * The beginning of the question to an associate who leaves unfinished work: that it is not saved, or that it may be.
 * `inDoubt` names what was sent without a reply.
 */
export const notSaved = (otherwise: TextKey, inDoubt?: string) =>
  inDoubt ? text('mayBeRecorded', { '^^^': inDoubt }) : text(otherwise)

const unclear = ({ name, hint }: Words) => `${text('mayBeRecorded', { '^^^': name })} ${hint}`

/** Ends a change before anything was sent. */
export function giveUp(): never {
  throw { aborted: true, unsent: true } satisfies ServiceError
}

/** Whether the associate cancelled before the change was sent, or the change has given up. */
const wasNeverSent = (failure: unknown) => wasCancelled(failure) && !!(failure as ServiceError).unsent

interface Doubts<Sent> {
  settle: (...about: Change['about'][]) => Promise<Sent[]>
  forget: (...about: Change['about'][]) => void
}

/**
 * Call this before you change something again whose last change had no answer. It finds out which changes were made,
 * and returns these. If the back end can't tell, the associate decides. If they leave that open, it returns undefined,
 * and the new change must not be sent.
 */
export async function settled<Sent extends Change>(
  changes: Doubts<Sent>,
  ...about: Change['about'][]
): Promise<Sent[] | undefined> {
  const confirmed: Sent[] = []
  /** The changes about which the associate has decided. They stay in doubt until all others are clear, too. */
  const decided = new Set<string>()
  for (;;) {
    try {
      const open = about.filter((one) => !decided.has(String(one)))
      const made = await $oruLoading.during(changes.settle(...open), { isChange: true })
      changes.forget(...decided)
      const known = [...confirmed, ...made]
      // The warning that these changes may have been made is out of date now.
      if (known.length) $kvToastr.forgetFailures()
      return known
    } catch (failure) {
      if (wasCancelled(failure)) return
      // Don't ask the associate: nothing could be sent now anyway, and the back end may be able to tell later.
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

/** Tells the associate which changes were made although their answers got lost. */
export function tellMade(made: readonly Change[]) {
  const lines = made.map(({ name }) => text('wasRecorded', { '^^^': name }))
  if (lines.length) $kvToastr.success(lines.join('\n'), 5000)
}

/** If the same thing has changed otherwise, too, `now` is its present value, which helps the associate to decide. */
const askWhetherMade = ({ name, before, after }: Change, now?: State) =>
  $kvAdvPopup.show({
    title: name,
    msg:
      now === undefined
        ? text('recordAgain')
        : text('changedOtherwise', { '^^^': String(before), '###': String(after), $$$: String(now) }),
    leftText: text('isRecorded'),
    leftTap: () => true,
    rightText: text('recordIt'),
    rightTap: () => false,
  }) as Promise<boolean | undefined>

/**
 * For quantities that add up, after `settled` has found an earlier one to be recorded. Asks whether the associate wants
 * to add `more` to it, or was only repeating the first try.
 */
export const isWantedToo = async (name: string, recorded: number, more: number) =>
  !recorded || !!(await askYesOrNo(name, text('recordMore', { '<before>': recorded, '<more>': more })))
