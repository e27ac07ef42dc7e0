import { quantityOf } from '@/core/formats/quantity'
import { $kvServiceManager } from '@/core/requests-under-way'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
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
 * Checks before a count is recorded whether a colleague has changed the bin's content since it began. Items that are
 * not in the count leave the books, and those that a colleague has taken away would come back.
 */
export async function holdsTheSame(list: BinItemList): Promise<boolean> {
  const { bin, sgln } = list.bin
  const begun = await answerTo(
    $kvServiceManager.orCancelled(Promise.all([atBegin.get(sgln)])),
    'errBinLookup',
    { isChange: true },
  )
  if (!begun) return false
  const [before] = begun
  if (before === undefined) return true
  return isStillTrue<number | undefined>({
    shown: before,
    async read() {
      const [found] = await findBin(sgln)
      const now = found ? (quantityOf(found.skuQty) ?? before) : undefined
      return now === undefined || !(await isCounted(list, before, now)) ? now : before
    },
    whenNew(now) {
      if (now === undefined) return text('binGone', { '^^^': bin })
      atBegin.set(sgln, Promise.resolve(now))
      return text('binChanged', { '^^^': bin, '###': now })
    },
    whenFailed: 'errBinLookup',
  })
}

/** Whether the count agrees with the change: it has all that was added, and nothing that was taken away. */
async function isCounted({ bin, entries, countOf }: BinItemList, before: number, now: number) {
  const isKnown = ({ currentBinQty }: ListedEntry) => !!quantityOf(currentBinQty)
  const known = entries().filter(isKnown)
  if (now <= before) return now === before || now >= known.length
  // A colleague may have binned an item after the associate had found it in the bin.
  const isBinned = async (entry: ListedEntry) => {
    const held = await heldIn(bin, entry.item.upc).catch(() => 0)
    return held > 0 && held <= countOf(entry)
  }
  const others = entries().filter((entry) => !isKnown(entry))
  const binned = (await Promise.all(others.map(isBinned))).filter(Boolean)
  return now <= known.length + binned.length
}
