import { PickingServicesPublic } from '@/back-end/operations/picking'
import { quantityOf, sum } from '@/core/formats/quantity'
import { logged } from '@/kit/ask-back-end'
import { seenAt, settled, tellMade } from '@/kit/changes'
import { expectContent, tellCounted } from '../bins/bin-content'
import { binChange, binned, inBin, type BinChange, type NamedBin } from '../bins/binned'

/**
 * Finds former picks of an item from a bin that were made though no reply came, and tells the associate. Resolves to
 * undefined if the associate cancels. Then nothing may be picked.
 */
export async function formerPicks(
  { sgln }: NamedBin,
  upc: string | number,
): Promise<BinChange[] | undefined> {
  const made = await settled(binned, inBin(sgln, upc))
  // Items that were put into the bin are also told, because no other screen will report them.
  tellMade(made ?? [])
  return made?.filter(({ quantity }) => quantity < 0)
}

interface CountedPick {
  /** The quantity that the associate has counted. `held` is the quantity by the books. */
  counted: number
  held?: number
  quantity: number
  /** The quantity that the back end has asked for, and the rule behind it. */
  offered?: number
  rule?: { ruleNbr: string; versionNbr: string }
}

/** A pick from a bin that is being counted. The back end subtracts it, and may reply with what is left. */
export function pickFromCount(
  appSection: string,
  bin: NamedBin,
  item: { upc: number; description: string },
  { counted, held, quantity, offered = 0, rule }: CountedPick,
) {
  const left = Math.max(0, sum(counted, -quantity))
  const sent = binChange(bin, item, -quantity, held, left)
  const make = () =>
    logged(appSection, PickingServicesPublic.WorkUserPick, {
      sgln: bin.sgln,
      upc: item.upc,
      currentUserInputQty: counted,
      pickQty: quantity,
      pickableQtyFromBin: offered,
      pickedByOruRule: rule ?? 0,
    })
  return {
    words: seenAt(sent.name, bin.bin),
    /** Makes the pick. Resolves to the quantity that is left. */
    async make() {
      try {
        const { itemQtyToDisplay } = (await binned.make(sent, make)) ?? {}
        tellCounted(bin.sgln, item.upc, counted, held)
        return quantityOf(itemQtyToDisplay) ?? left
      } finally {
        // An item that the books didn't have there may stay in them, even if nothing of it is left.
        if (!held || !left) expectContent(bin.sgln, held ? -1 : 1)
      }
    },
  }
}
