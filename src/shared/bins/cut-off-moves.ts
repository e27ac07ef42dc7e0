import { text } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { binned, type BinChange, type NamedBin } from './binned'

/**
 * Call this when the associate opens a bin. An item that was on its way from this bin to another one, or from there to
 * this one, may be in neither, because the app ended between the two requests. Then the associate is told.
 */
export async function tellCutOffMoves({ sgln }: NamedBin) {
  const moves = binned.all().filter(({ move }) => move && [move.from, move.into].includes(sgln))
  const lost = await Promise.all(moves.map(isInNoBin))
  for (const { description, quantity, move } of moves.filter((_, place) => lost[place])) {
    const what = { '^^^': `${Math.abs(quantity)} ${description}`, '###': move!.to }
    await $kvBasicPopup.show({ title: description, msg: text('moveCutOff', what) })
  }
}

/** The item is in no bin if it was taken out without being put into the other bin. */
async function isInNoBin(change: BinChange): Promise<boolean> {
  try {
    const isMade = (await binned.settle(change.about)).includes(change)
    return change.quantity < 0 ? isMade : !isMade
  } catch {
    // The back end can't tell now. The next one who opens the bin may learn it.
    return false
  }
}
