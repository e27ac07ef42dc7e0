import { PickingServicesPublic } from '@/back-end/operations/picking'
import { logged } from '@/kit/ask-back-end'
import { seenAt, settled, tellMade } from '@/kit/changes'
import { binChange, binned, inBin, type BinChange, type NamedBin } from '../bins/binned'

/**
 * Finds out, before an item is picked from a bin, which former picks of the same were made without an answer. The
 * associate is told of them. Answers nothing when they leave it open: then nothing may be picked.
 */
export async function formerPicks(
  { sgln }: NamedBin,
  upc: string | number,
): Promise<BinChange[] | undefined> {
  const made = await settled(binned, inBin(sgln, upc))
  // What was put there is told, too: nobody else finds out any more.
  tellMade(made ?? [])
  return made?.filter(({ quantity }) => quantity < 0)
}

interface CountedPick {
  /** How many the associate has counted, and how many there are by the books. */
  counted: number
  held?: number
  quantity: number
  /** How many the back end has asked for, and by which rule. */
  offered?: number
  rule?: { ruleNbr: string; versionNbr: string }
}

/** Picks from a bin that is being counted: the back end takes the pick from the count. It tells how many are left. */
export function pickFromCount(
  appSection: string,
  bin: NamedBin,
  item: { upc: number; description: string },
  { counted, held, quantity, offered = 0, rule }: CountedPick,
) {
  const left = Math.max(0, counted - quantity)
  const sent = binChange(bin, item, -quantity, held, left)
  const pick = binned.make(sent, () =>
    logged(appSection, PickingServicesPublic.WorkUserPick, {
      sgln: bin.sgln,
      upc: item.upc,
      currentUserInputQty: counted,
      pickQty: quantity,
      pickableQtyFromBin: offered,
      pickedByOruRule: rule ?? 0,
    }),
  )
  return {
    words: seenAt(sent.name, bin.bin),
    isMade: pick.then((reply) => (reply ? parseInt(reply.itemQtyToDisplay) : left)),
  }
}
