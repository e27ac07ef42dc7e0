import { changesInDoubt } from '@/back-end/former-doubts'
import type { WaitOptions } from '@/core/overlays/loading'
import type { WhenFailed } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { settled } from '@/kit/former-changes'
import type { MarkdownItem } from './vesk-markdown-item.service'

/** No service tells later on whether an entry was recorded: the associate decides before the next one. */
const entriesInDoubt = (name: string) =>
  changesInDoubt({ name, cameAbout: () => Promise.reject(new Error('nobody can tell')) })

export const markdowns = entriesInDoubt('markdowns')
export const corrections = entriesInDoubt('markdownCorrections')
export const wasteEntries = entriesInDoubt('wasteEntries')

/**
 * Records what changes the value of an item, which can't be called back. Answers nothing when nobody knows that it came
 * about, or when the associate leaves a former entry at that.
 */
export async function record<Answer>(
  item: MarkdownItem,
  entries: typeof markdowns,
  send: () => Promise<Answer>,
  whenRefused: WhenFailed,
  wait: WaitOptions = {},
): Promise<Answer | undefined> {
  const name = item.description ?? item.itemNbr
  // Units that carry their own price differ by it.
  const about = item.isPriceEmbedded ? item.upc : item.itemNbr
  if (!(await settled(name, entries, about))) return
  let answer: Answer | undefined
  const change = entries.make({ about }, send).then((made) => (answer = made))
  if (await succeeds(name, change, whenRefused, { canCancel: false, ...wait })) return answer
}

/** Some services refuse an entry by the status in their answer. */
export function failUnlessDone({ status, errorCode }: { status: number; errorCode?: number }) {
  if (status !== 200) throw { errorCode: errorCode ?? status, errorDesc: 'The entry was refused' }
}
