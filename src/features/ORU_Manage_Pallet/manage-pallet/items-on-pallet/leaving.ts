import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'

/** They open over the pallet, which stays as it is. */
const overThePallet: PlaceName[] = ['item-lookup', 'printer-setup', 'combinePallet']

/** Where the next pallet is found, and where some wait for their bin. */
const startsNext: (PlaceName | undefined)[] = [
  'managePalletSearch',
  'palletCountPallets',
  'start-binning',
  'select-pallet',
]

export const staysBehind = (state: PlaceName) => overThePallet.includes(state)

/** Elsewhere the associate has to hear which pallet is meant. */
export const titleOfQuestion = (screen: Screen<any>, palletId: string, title: TextKey) =>
  screen.inFront ? text(title) : `${text('palletIdText')} ${palletId}`

/** Once the pallet is done with: to the next one, or past the screen that opened it. The next associate is left alone. */
export const leaveWhenDone = async ({ inFront }: Screen<any>) =>
  inFront && screens.back(startsNext.includes(screens.behind?.state) ? 1 : 2)
