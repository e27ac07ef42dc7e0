import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { sum } from '@/core/formats/quantity'
import type { WaitOptions } from '@/core/overlays/loading'
import type { WhenFailed } from '@/kit/ask-back-end'
import { answerToChange, asked, giveUp, isWantedToo, settled } from '@/kit/changes'
import type { EntryResult } from '../../services/vesk.records'
import type { MarkdownItem } from './vesk-markdown-item.service'

interface Entry extends Change {
  quantity: number
}

/** The back end has no service that tells later whether an entry was recorded. */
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
 * Records a markdown, correction or waste entry. The associate can't cancel the request. Resolves to "known" if an
 * earlier entry, whose reply was lost, is all that the associate wants. Resolves to undefined if the entry was
 * refused or may not have been recorded.
 */
export async function record<Answer>(
  entries: typeof markdowns,
  { item, quantity, send, whenRefused, wait }: ItemEntry<Answer>,
): Promise<Answer | 'known' | undefined> {
  const name = `${quantity} ${item.description ?? item.itemNbr}`
  // Units with a price in their barcode differ in price, so the barcode identifies them.
  const about = item.isPriceEmbedded ? item.upc : item.itemNbr
  async function change() {
    const former = await settled(entries, about)
    if (!former) giveUp()
    const recorded = former.reduce((total, entry) => sum(total, entry.quantity), 0)
    const isWanted = await isWantedToo(name, recorded, quantity)
    return isWanted ? entries.make({ about, name, quantity }, send) : 'known'
  }
  return (await answerToChange(asked(name), change, whenRefused, { canCancel: false, ...wait }))?.answer
}

/** Some services report a refusal only by the `status` in the body of their reply. */
export function failUnlessDone({ status, errorCode }: EntryResult) {
  if (Number(status) !== 200) throw { errorCode: errorCode ?? status, errorDesc: 'The entry was refused' }
}
