import { watch } from 'vue'
import { readAhead } from '@/back-end/read-ahead'
import { quantityOf } from '@/core/formats/quantity'
import { $kvServiceManager } from '@/core/requests-under-way'
import { text } from '@/core/text'
import { isStillTrue } from '@/kit/still-true'
import { heldIn, type BinItemList, type ListedEntry, type NamedBin } from './binned'
import { findBin } from './find-bins'

type Known = Promise<number | undefined>

/** What the books have in a bin while the associate counts it. What the back end didn't tell is undefined. */
interface Content {
  /** The number of items when the count began. */
  size: Known
  /** The quantity of each item, by UPC, when the associate found it. */
  held: Map<number, Known>
  /** The quantities of a count that was sent. If its answer was lost, the books may have them. */
  sent: Map<number, number>
}

const contents = new Map<string, Content>()

const sizeOf = (sgln: string): Known =>
  findBin(sgln).then(
    ([found]) => quantityOf(found?.skuQty),
    () => undefined,
  )
const quantityIn = (bin: NamedBin, upc: string | number): Known => heldIn(bin, upc).catch(() => undefined)

/** Call this when the count of a bin begins. Nobody has to wait for it. */
export const watchContent = ({ sgln }: NamedBin) =>
  void contents.set(sgln, { size: sizeOf(sgln), held: new Map(), sent: new Map() })

/**
 * Remembers what the books had of each item when it was first listed. A later scan of the item reads the quantity
 * again, but the associate may have counted before a colleague changed it.
 */
export function watchEntries({ bin, entries }: BinItemList) {
  watch(
    () => [...entries()],
    (listed) => {
      const held = contents.get(bin.sgln)?.held
      for (const { item, currentBinQty } of listed) {
        const upc = Number(item.upc)
        if (!held?.has(upc)) held?.set(upc, Promise.resolve(quantityOf(currentBinQty)))
      }
    },
  )
}

/** Call this when a count is sent. */
export function noteSent({ bin, entries, countOf }: BinItemList) {
  const sent = contents.get(bin.sgln)?.sent
  for (const entry of entries()) sent?.set(Number(entry.item.upc), countOf(entry))
}

/**
 * Call this after the associate's own change of an item in a bin, or that would look like a colleague's change. If it
 * may have added the item to the books, `by` is 1, and if it may have removed it, -1. The books tell whether it did: a
 * pick, too, can add an item that they didn't have.
 */
export function expectContent(bin: NamedBin, upc: string | number, by?: 1 | -1) {
  const content = contents.get(bin.sgln)
  if (!content) return
  content.held.set(Number(upc), quantityIn(bin, upc))
  if (!by) return
  const reading = Promise.all([content.size, sizeOf(bin.sgln)])
  content.size = reading.then(([before, now]) => (before !== undefined && now === before + by ? now : before))
}

/** What a colleague has changed in a bin. */
interface News {
  isGone?: boolean
  /** The number of items in the books, if others have come or gone. */
  size?: number
  held: ItemNews[]
}

interface ItemNews {
  upc: number
  description: string
  was: number
  now: number
}

/**
 * Checks before a count is recorded whether a colleague has changed the bin's content since it began. Items that are
 * not in the count leave the books, and what a colleague has taken away would come back.
 */
export const holdsTheSame = (list: BinItemList) => isUnchanged(list, newsOfBin(list))

/**
 * The same check for one item, before it is picked from the count or moved. It begins to read at once, so that the
 * associate doesn't have to wait after the question that comes first. `now` is the quantity in the books, if it was
 * read already.
 */
export function checkHeld(list: BinItemList, entry: ListedEntry, now?: number): () => Promise<boolean> {
  const reading = readAhead(lookAt(list, entry, now).then((one) => ({ held: one.isNews ? [one] : [] })))
  return () => isUnchanged(list, reading)
}

const isUnchanged = ({ bin: { bin, sgln } }: BinItemList, reading: Promise<News>) =>
  isStillTrue<News>({
    shown: { held: [] },
    read: () => $kvServiceManager.orCancelled(reading),
    whenNew({ isGone, size, held }) {
      if (isGone) return text('binGone', { '^^^': bin })
      const content = contents.get(sgln)!
      for (const { upc, now } of held) content.held.set(upc, Promise.resolve(now))
      const lines = held.map(({ description, was, now }) =>
        text('heldChanged', { '^^^': description, '###': was, $$$: now }),
      )
      if (size !== undefined) {
        content.size = Promise.resolve(size)
        lines.push(text('binChanged', { '^^^': bin, '###': size }))
      }
      return lines.join('\n')
    },
    whenFailed: 'errBinLookup',
  })

async function newsOfBin(list: BinItemList): Promise<News> {
  const { sgln } = list.bin
  const finding = readAhead(findBin(sgln))
  const looking = Promise.all(list.entries().map((entry) => lookAt(list, entry)))
  const [before, listed] = await Promise.all([contents.get(sgln)?.size, looking])
  const held = listed.filter(({ isNews }) => isNews)
  if (before === undefined) return { held }
  const [found] = await finding
  if (!found) return { isGone: true, held }
  const size = quantityOf(found.skuQty) ?? before
  const had = listed.filter(({ was }) => was).length
  const has = listed.filter(({ now }) => now).length
  // More items are there that the associate has not scanned, or fewer than they have.
  const isOther = size - has > before - had || size < has
  return isOther ? { size, held } : { held }
}

/**
 * Compares what the books have of an item with what they had. It is no news if the count agrees with them, or has what
 * a colleague has only now put there.
 */
async function lookAt({ bin, countOf }: BinItemList, entry: ListedEntry, known?: number) {
  const { description } = entry.item
  const upc = Number(entry.item.upc)
  const content = contents.get(bin.sgln)
  const reading = known ?? quantityIn(bin, upc)
  const was = (await content?.held.get(upc)) ?? quantityOf(entry.currentBinQty) ?? 0
  const now = (await reading) ?? was
  const counted = countOf(entry)
  const isNews = ![was, counted, content?.sent.get(upc)].includes(now) && !(!was && now < counted)
  return { upc, description, was, now, isNews }
}

/** Warns if the books have more items in a bin than the list, because those leave the bin when the list is recorded. */
export async function warnOfRest({ bin: { sgln }, entries }: BinItemList): Promise<string> {
  // The associate doesn't wait for the number if it isn't known yet.
  const size = await Promise.race([contents.get(sgln)?.size, undefined])
  const listed = entries().filter(({ currentBinQty }) => quantityOf(currentBinQty))
  return size && size > listed.length ? text('restLeavesBin', { '###': size }) : ''
}
