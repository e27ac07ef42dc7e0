import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { asked, notSaved, settled } from '@/kit/changes'

interface Entry {
  upc: number
  description: string
  quantity?: number
}

/**
 * Guards lists that a form sends as a whole, such as a new pallet or an audit. Nobody can look up afterwards what was
 * recorded. So the same list is not sent again without asking the associate, even after a restart. `kind` names this
 * kind of list, and `title` describes it for the associate.
 */
export function useItemsSent(kind: string, title: string) {
  const lists = changesInDoubt({ name: kind })
  /** The list as it was last sent. The associate may have changed it since. */
  let sent = ''

  const nameOf = ([first, ...others]: readonly Entry[]) =>
    `${title}: ${first!.quantity} ${first!.description}${others.length ? ', …' : ''}`

  return {
    /** The quantities that were already recorded, by UPC. Resolves to undefined if the associate doesn't decide. */
    async findRecorded(entries: readonly Entry[]): Promise<Map<number, number> | undefined> {
      const former = await settled(lists, sent, contentsOf(entries))
      const recorded = former?.flatMap(({ about }) => String(about).split(',')).map(parseEntry)
      return recorded && new Map(recorded.filter(([upc]) => entries.some((entry) => entry.upc === upc)))
    },

    send<T>(entries: readonly Entry[], send: () => Promise<T>) {
      sent = contentsOf(entries)
      const name = nameOf(entries)
      return { words: asked(name), change: () => lists.make({ about: sent, name }, send) }
    },

    /** The question before the associate discards the list. It tells if the list may have been recorded. */
    warning() {
      const inDoubt = lists.all().find(({ about }) => about === sent)
      return notSaved('scanNoSave', inDoubt?.name)
    },

    giveUp: () => lists.forget(sent),
  }
}

/** Sorted, because the order of the scans doesn't matter. As in "1234567890 3,7001010241 1". */
const contentsOf = (entries: readonly Entry[]) =>
  entries
    .map(({ upc, quantity }) => `${upc} ${quantity}`)
    .sort()
    .join()

const parseEntry = (entry: string) => entry.split(' ').map(Number) as [upc: number, quantity: number]
