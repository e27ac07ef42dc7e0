import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { text } from '@/core/text'
import { asked, settled } from '@/kit/changes'

interface Entry {
  upc: number
  description: string
  quantity?: number
}

/**
 * A form's list of items that is sent as a whole, such as a new pallet or an audit, and that nobody can look up
 * afterwards. The same list is not sent twice unasked, also after a restart. Another one may have items in common with it.
 * `kind` tells such lists from others, and `title` what is made of this one.
 */
export function useItemsSent(kind: string, title: string) {
  const lists = changesInDoubt({ name: kind })
  /** The associate may change the list after it was sent, and it is still the same work. */
  let sent = ''

  const nameOf = ([first, ...others]: readonly Entry[]) =>
    `${title}: ${first!.quantity} ${first!.description}${others.length ? ', …' : ''}`

  return {
    /**
     * How much of the list was recorded before, by UPC: what was scanned since is not. Answers nothing when the associate
     * leaves that open.
     */
    async findRecorded(entries: readonly Entry[]): Promise<Map<number, number> | undefined> {
      const former = await settled(lists, sent, contentsOf(entries))
      const recorded = former?.flatMap(({ about }) => String(about).split(',')).map(parseEntry)
      return recorded && new Map(recorded.filter(([upc]) => entries.some((entry) => entry.upc === upc)))
    },

    send<T>(entries: readonly Entry[], send: () => Promise<T>) {
      sent = contentsOf(entries)
      const name = nameOf(entries)
      return { words: asked(name), change: lists.make({ about: sent, name }, send) }
    },

    /** What the associate has to know before they give the list up. */
    warning() {
      const inDoubt = lists.all().find(({ about }) => about === sent)
      return inDoubt ? text('mayBeRecorded', { '^^^': inDoubt.name }) : text('scanNoSave')
    },

    giveUp: () => lists.forget(sent),
  }
}

/** In whichever order they were scanned: "1234567890 3,7001010241 1". */
const contentsOf = (entries: readonly Entry[]) =>
  entries
    .map(({ upc, quantity }) => `${upc} ${quantity}`)
    .sort()
    .join()

const parseEntry = (entry: string) => entry.split(' ').map(Number) as [upc: number, quantity: number]
