import type { PlaceName } from '@/core/screens/place'
import type { Place, Screen, Verdict } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'

/** They open over what was scanned into the bin, which stays as it is. */
const overTheItems: readonly PlaceName[] = ['item-lookup', 'printer-setup', 'moveItemBinList']

/** Where the associate still gets to once the items are seen to. Otherwise the next bin comes first. */
const nextTasks: readonly PlaceName[] = [
  'backroomToolDepts',
  'pickingDepts',
  'outScannerMain',
  'sales-floor-tool.activities-dept-list',
]

export const staysBehind = ({ state }: Place) => overTheItems.includes(state)

/** For whoever was on their way. */
export const nextAfterBin = ({ state }: Place): Verdict =>
  nextTasks.includes(state) || (screens.behind ?? true)

/** For whoever is done with the bin, and may have been held back from going before. The next associate is left alone. */
export async function leaveBin({ inFront }: Screen<any>, wanted?: Place) {
  if (!inFront) return
  if (wanted && nextTasks.includes(wanted.state)) await $stateLoader.go(wanted.state, wanted.params)
  else await screens.back()
}

export const askAboutItems = (title: TextKey, question: TextKey) =>
  askYesOrNo(text(title), text('scanNoBin') + text(question))
