import { readAhead } from '@/back-end/read-ahead'
import { broadcast } from '@/core/events'
import { quantityOf, sum } from '@/core/formats/quantity'
import { $kvServiceManager } from '@/core/requests-under-way'
import { text } from '@/core/text'
import { isStillTrue } from '@/kit/still-true'
import { heldIn, type BinItemList, type ListedEntry } from './binned'
import { findBin } from './find-bins'

/**
 * For each bin that the associate counts, the number of items that the books had there when the count began. Undefined
 * if the back end didn't tell.
 */
const atBegin = new Map<string, Promise<number | undefined>>()

const itemsIn = async (sgln: string) => quantityOf((await findBin(sgln))[0]?.skuQty)

/** Call this when the count of a bin begins. Nobody has to wait for it. */
export const watchContent = (sgln: string) =>
  void atBegin.set(
    sgln,
    itemsIn(sgln).catch(() => undefined),
  )

/**
 * Call this after the associate's own change may have added an item to the books (1) or removed one (-1), or that would
 * look like a colleague's change. The books tell whether it did: a pick, too, can add an item that they didn't have.
 */
export function expectContent(sgln: string, by: 1 | -1) {
  const former = atBegin.get(sgln)
  if (!former) return
  const reading = itemsIn(sgln).catch(() => undefined)
  const expected = async () => {
    const [before, now] = await Promise.all([former, reading])
    return before !== undefined && now === before + by ? now : before
  }
  atBegin.set(sgln, expected())
}

/**
 * Call this after the associate's own change of a counted item, if some of it is still in the bin. Until the new quantity
 * is read, none is news.
 */
export async function expectHeld(list: BinItemList, entry: ListedEntry) {
  entry.currentBinQty = undefined
  entry.currentBinQty = (await heldNow(list, entry))?.toString()
}

/** Call this after a pick without an answer. Nobody knows how much is left, so the associate has to count again. */
export function countAgain(entry: ListedEntry) {
  entry.item.displayQuantity = undefined
  entry.currentBinQty = undefined
}

/** Call this when the books have taken over what the associate has counted of an item. `held` is what they had before. */
export function tellCounted(sgln: string, upc: string | number, counted: number, held?: number) {
  if (held !== undefined) broadcast('binCorrected', sgln, upc, sum(counted, -held))
}

const heldNow = ({ bin, readHeld }: BinItemList, entry: ListedEntry) =>
  (readHeld?.(entry) ?? heldIn(bin, entry.item.upc)).catch(() => undefined)

/** What a colleague has changed in a bin. */
interface News {
  isGone?: boolean
  /** The number of items in the books, if others have come or gone. */
  size?: number
  held: { entry: ListedEntry; was: number; now: number }[]
}

/**
 * Checks before a count is recorded whether a colleague has changed the bin's content since it began. Items that are
 * not in the count leave the books, and what a colleague has taken away would come back.
 */
export const holdsTheSame = (list: BinItemList) => isUnchanged(list, newsOfBin(list))

/**
 * The same check for one item of the count, before it is picked or moved. It begins to read at once, so that the
 * associate doesn't have to wait after the question that comes first.
 */
export function checkHeld(list: BinItemList, entry: ListedEntry): () => Promise<boolean> {
  const reading = readAhead(lookAt(list, entry).then((one) => ({ held: one.isNews ? [one] : [] })))
  return () => isUnchanged(list, reading)
}

const isUnchanged = ({ bin: { bin, sgln } }: BinItemList, reading: Promise<News>) =>
  isStillTrue<News>({
    shown: { held: [] },
    read: () => $kvServiceManager.orCancelled(reading),
    whenNew({ isGone, size, held }) {
      if (isGone) return text('binGone', { '^^^': bin })
      const lines = held.map(({ entry, was, now }) => {
        entry.currentBinQty = String(now)
        return text('heldChanged', { '^^^': entry.item.description, '###': was, $$$: now })
      })
      if (size === undefined) return lines.join('\n')
      atBegin.set(sgln, Promise.resolve(size))
      return [...lines, text('binChanged', { '^^^': bin, '###': size })].join('\n')
    },
    whenFailed: 'errBinLookup',
  })

async function newsOfBin(list: BinItemList): Promise<News> {
  const { sgln } = list.bin
  const finding = readAhead(findBin(sgln))
  const looking = Promise.all(list.entries().map((entry) => lookAt(list, entry)))
  const [before, listed] = await Promise.all([atBegin.get(sgln), looking])
  const held = listed.filter(({ isNews }) => isNews)
  if (before === undefined) return { held }
  const [found] = await finding
  if (!found) return { isGone: true, held }
  const size = quantityOf(found.skuQty) ?? before
  const had = listed.filter(({ was }) => was).length
  const has = listed.filter(({ now }) => now).length
  const isMoreUnlisted = size > has && size - has > before - had
  return isMoreUnlisted || size < has ? { size, held } : { held }
}

/**
 * Compares what the books have of an item with what they had when the associate found it. It is no news if the count
 * agrees with them, or has what a colleague has only now put there. What the back end doesn't tell is taken as
 * unchanged.
 */
async function lookAt(list: BinItemList, entry: ListedEntry) {
  const known = quantityOf(entry.currentBinQty)
  const found = await heldNow(list, entry)
  const now = found ?? known ?? 0
  const was = known ?? now
  const counted = list.countOf(entry)
  return { entry, was, now, isNews: ![was, counted].includes(now) && (was > 0 || now > counted) }
}

/** Warns if the books have more items in a bin than the list, because those leave the bin when the list is recorded. */
export async function warnOfRest({ bin: { sgln }, entries }: BinItemList): Promise<string> {
  // The associate doesn't wait for the number if it isn't known yet.
  const size = await Promise.race([atBegin.get(sgln), undefined])
  const listed = entries().filter(({ currentBinQty }) => quantityOf(currentBinQty) !== 0)
  return size && size > listed.length ? text('restLeavesBin', { '###': size }) : ''
}

declare module '@/core/events' {
  interface NewsEvents {
    /** The associate has counted an item in a bin. The books had `by` pieces less, or more if it is negative. */
    binCorrected: [sgln: string, upc: string | number, by: number]
  }
}
