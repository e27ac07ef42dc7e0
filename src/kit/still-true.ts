import { text } from '@/core/text'
import { answerTo, type WhenFailed } from './ask-back-end'
import { $kvBasicPopup } from './dialogs/basic-popup'

interface Basis<T> {
  /** What the screen has shown, as plain data: only what the change rests on. */
  shown: T
  /** Reads the same again. */
  read: () => Promise<T>
  /** Puts what is new onto the screen, and answers what there is to say of it. */
  whenNew: (now: T) => string | Promise<string>
  /** Why nothing was sent, when it can't be read. */
  whenFailed: WhenFailed
}

/**
 * Comes before a change that replaces, finishes or confirms what colleagues work on, too: reads again what the change
 * rests on. Answers true if it is still what the associate has seen. If not, the screen shows what is new, and nothing
 * may be sent before the associate has decided anew.
 */
export async function isStillTrue<T>({ shown, read, whenNew, whenFailed }: Basis<T>): Promise<boolean> {
  const answer = await answerTo(
    read().then((now) => ({ now })),
    whenFailed,
    { isChange: true },
  )
  if (!answer) return false
  if (isSame(answer.now, shown)) return true
  void tellNews(await whenNew(answer.now))
  return false
}

/**
 * Says what a colleague has done meanwhile. It must be read before the next tap sends anything, also where the screen
 * ends because nothing is left to do there.
 */
export const tellNews = (msg: string) =>
  $kvBasicPopup.show({ title: text('colleagueWasHere'), msg, stays: true })

/** Compares plain data. The order of a record's fields does not matter, that of a list does. */
function isSame(one: unknown, other: unknown): boolean {
  // A quantity that the store does not tell is NaN, which only "includes" takes for the same.
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return [one].includes(other)
  const names = new Set([...Object.keys(one), ...Object.keys(other)])
  return [...names].every((name) =>
    isSame((one as Record<string, unknown>)[name], (other as Record<string, unknown>)[name]),
  )
}
