import { text, type TextKey } from '@/core/text'
import { answerTo, type WhenFailed } from './ask-back-end'
import { $kvBasicPopup } from './dialogs/basic-popup'

interface Basis<T> {
  /** The data on the screen on which the change is based, as plain data. */
  shown: T
  /** Reads the same data again from the back end. */
  read: () => Promise<T>
  /** Shows the new data on the screen, and returns a text that tells the associate what is new. */
  whenNew: (now: T) => string | Promise<string>
  /**
   * The heading of that text. By default, it says that a colleague was here. Give another one where the news may also
   * come from the associate's own last change, or from the store's computer.
   */
  title?: TextKey
  /** The message if the data can't be read, in which case the change must not be sent either. */
  whenFailed: WhenFailed
}

/**
 * Call this before a change that replaces, finishes or confirms something on which colleagues work, too. It reads the
 * data again and returns true if it is still what the associate has seen. Otherwise the screen shows the new data, and
 * the change must not be sent: the associate has to decide again.
 */
export async function isStillTrue<T>({
  shown,
  read,
  whenNew,
  title,
  whenFailed,
}: Basis<T>): Promise<boolean> {
  const answer = await answerTo(
    read().then((now) => ({ now })),
    whenFailed,
    { isChange: true },
  )
  if (!answer) return false
  if (isSame(answer.now, shown)) return true
  void tellNotSent(await whenNew(answer.now), title)
  return false
}

/**
 * Tells what a colleague has changed meanwhile. The popup stays open even if the screen closes because nothing is left
 * to do there.
 */
export const tellNews = (msg: string, title: TextKey = 'colleagueWasHere') =>
  $kvBasicPopup.show({ title: text(title), msg, stays: true })

/** Also says that the associate's own change was not sent. */
export const tellNotSent = (news: string, title?: TextKey) =>
  tellNews(`${news}\n\n${text('ownChangeNotSent')}`, title)

/** Compares plain data. The order of a record's fields does not matter, that of a list does. */
function isSame(one: unknown, other: unknown): boolean {
  // An unknown quantity is NaN. `includes` treats two NaN as equal, but `===` does not.
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return [one].includes(other)
  const names = new Set([...Object.keys(one), ...Object.keys(other)])
  return [...names].every((name) =>
    isSame((one as Record<string, unknown>)[name], (other as Record<string, unknown>)[name]),
  )
}
