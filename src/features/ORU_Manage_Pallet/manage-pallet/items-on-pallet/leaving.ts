import type { PlaceName } from '@/core/screens/place'
import type { Place, Screen, Verdict } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'

interface Question {
  /** Whether the pallet has something on it that only this screen knows. */
  isThere: () => boolean
  title: TextKey
  msg: () => string
  /** What the pallet is called where another screen covers it. */
  name: string
  /** Does what was answered, and says whether the associate can go. */
  decide: (isYes: boolean, to?: Place) => Verdict | Promise<Verdict>
}

/** Whoever ends work on a pallet decides about it. Without an answer they stay. */
export function askWhoLeaves(screen: Screen<any>, { isThere, title, msg, name, decide }: Question) {
  async function ask(to?: Place): Promise<Verdict> {
    const isYes = await askYesOrNo(screen.inFront ? text(title) : name, msg())
    return isYes === undefined ? false : decide(isYes, to)
  }
  screen.unfinished({ isThere, ask })
  return ask
}

/**
 * What was given up on a pallet leads to the screen that opened it, wherever the associate wanted to go. Only the way home
 * is theirs: they may be signing out.
 */
export const toFormerScreen = ({ inFront }: Screen<any>, to?: Place): Verdict =>
  (inFront && to?.state !== 'landingPage' && screens.behind) || true

/** Where the next pallet is found, and where some wait for their bin. */
const startsNext: (PlaceName | undefined)[] = [
  'managePalletSearch',
  'palletCountPallets',
  'start-binning',
  'select-pallet',
]

/** Once the pallet is done with: to the next one, or past the screen that opened it. No other screen is left by this. */
export const leaveWhenDone = async ({ inFront }: Screen<any>) =>
  inFront && screens.back(startsNext.includes(screens.behind?.state) ? 1 : 2)
