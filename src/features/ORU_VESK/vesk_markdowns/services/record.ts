import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { sum } from '@/core/formats/quantity'
import type { WaitOptions } from '@/core/overlays/loading'
import type { WhenFailed } from '@/kit/ask-back-end'
import { asked, isWantedToo, settled, succeeds } from '@/kit/changes'
import type { MarkdownItem } from './vesk-markdown-item.service'

interface Entry extends Change {
  quantity: number
}

/** No service tells later on whether an entry was recorded. */
const entriesInDoubt = (name: string) => changesInDoubt<Entry>({ name })

export const markdowns = entriesInDoubt('markdowns')
export const corrections = entriesInDoubt('markdownCorrections')
export const wasteEntries = entriesInDoubt('wasteEntries')

interface ItemEntry<Answer> {
  item: MarkdownItem
  quantity: number
  send: () => Promise<Answer>
  whenRefused: WhenFailed
  wait?: WaitOptions
}

/**
 * Records what changes the value of an item, which can't be called back. Answers "known" when a former entry, whose
 * answer stayed away, was all that the associate wants, and nothing when nobody knows that the entry came about.
 */
export async function record<Answer>(
  entries: typeof markdowns,
  { item, quantity, send, whenRefused, wait }: ItemEntry<Answer>,
): Promise<Answer | 'known' | undefined> {
  const name = `${quantity} ${item.description ?? item.itemNbr}`
  // Units that carry their own price differ by it.
  const about = item.isPriceEmbedded ? item.upc : item.itemNbr
  const former = await settled(entries, about)
  if (!former) return
  const recorded = former.reduce((total, entry) => sum(total, entry.quantity), 0)
  if (!(await isWantedToo(name, recorded, quantity))) return 'known'
  const change = entries.make({ about, name, quantity }, send)
  if (await succeeds(asked(name), change, whenRefused, { canCancel: false, ...wait })) return change
}

/** Some services refuse an entry by the status in their answer. */
export function failUnlessDone({ status, errorCode }: { status: number; errorCode?: number }) {
  if (status !== 200) throw { errorCode: errorCode ?? status, errorDesc: 'The entry was refused' }
}
