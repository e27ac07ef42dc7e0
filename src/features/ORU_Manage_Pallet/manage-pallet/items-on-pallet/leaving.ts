import type { PlaceName } from '@/core/screens/place'
import type { Place, Screen, Verdict } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'

interface Question {
  /** Whether the pallet has unsaved changes. */
  isThere: () => boolean
  title: TextKey
  msg: () => string
  /** The pallet's name. It is the dialog's title if another screen covers the pallet. */
  name: string
  /** Carries out the answer, and returns whether the associate can leave. */
  decide: (isYes: boolean, to?: Place) => Verdict | Promise<Verdict>
}

/**
 * Asks about unsaved changes when the associate leaves the pallet. Closing the dialog without an answer stays there.
 */
export function askWhoLeaves(screen: Screen<any>, { isThere, title, msg, name, decide }: Question) {
  async function ask(to?: Place): Promise<Verdict> {
    const isYes = await askYesOrNo(screen.inFront ? text(title) : name, msg())
    return isYes === undefined ? false : decide(isYes, to)
  }
  screen.unfinished({ isThere, ask })
  return ask
}

/**
 * After cancelled changes, the associate returns to the screen that opened the pallet, even if they wanted to go
 * elsewhere. Only the way to the landing page is free, as they may be signing out.
 */
export const toFormerScreen = ({ inFront }: Screen<any>, to?: Place): Verdict =>
  (inFront && to?.state !== 'landingPage' && screens.behind) || true

/** Screens where the associate finds the next pallet, or where pallets wait for a bin. */
const startsNext: (PlaceName | undefined)[] = [
  'managePalletSearch',
  'palletCountPallets',
  'start-binning',
  'select-pallet',
]

/**
 * Leaves a finished pallet: back to one of the screens above, or else past the screen that opened it. Does nothing if
 * another screen is in front.
 */
export const leaveWhenDone = async ({ inFront }: Screen<any>) =>
  inFront && screens.back(startsNext.includes(screens.behind?.state) ? 1 : 2)
