import type { PlaceName } from '@/ORU_Mobile/core/screens/place'
import type { Place, Screen, Verdict } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { askYesOrNo } from '../adv-popup/kv-adv-popup'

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
