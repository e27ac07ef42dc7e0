/*
 * Tells the associate why an item is missing from its shelf and records the out for the section.
 * The back end's code picks a row from a table, which decides the logged action, the message and
 * whether a get is created. Logging and reporting come first and don't depend on the screen; the
 * message appears only if the screen is still in front.
 */
import type { ItemNotOnShelfResult } from '@/back-end/adapters/out-scanner'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { appScope } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { $kvModal } from '@/kit/dialogs/modal'
import { logEvent, type Action } from '../working-a-section/events'
import type { SectionWorkSection } from '../working-a-section/section'
import { reportOut } from '../working-a-section/section-audit'
import OutNotice from './out-notice.vue'

interface Reason {
  title: TextKey
  msg: TextKey
  picture: string
  action: Action
  /** The type of the get that the report creates for this out. Some outs need no get. */
  taskType?: string
}

/** The back end's codes for why an item is missing on its shelf. */
const reasons: Record<string, Reason> = {
  DELIVERED: {
    title: 'recDeliv',
    msg: 'recDelMsg',
    picture: 'truck',
    action: 'ITEM_OUT_RECENTLY_DELIVERED',
    taskType: 'RD',
  },
  PICK: {
    title: 'bkroom',
    msg: 'bkroomMsg',
    picture: 'binning',
    action: 'ITEM_OUT_BACKROOM',
    taskType: 'BR',
  },
  FEATURE: {
    title: 'onFeature',
    msg: 'onFeatMsg',
    picture: 'feature',
    action: 'ITEM_OUT_FEATURE',
    taskType: 'F',
  },
  MULTILOCATIONS: {
    title: 'multipleLocationsText',
    msg: 'multiLocationDesc',
    picture: 'navigate',
    action: 'ITEM_OUT_MULTIPLE_LOCATIONS',
    taskType: 'ML',
  },
  LTO: { title: 'dcOutText', msg: 'ltoDesc', picture: 'lto', action: 'ITEM_OUT_LONG_TERM' },
  OVERSTOCK: {
    title: 'prevTstock',
    msg: 'prevTSMsg',
    picture: 'shelfCap',
    action: 'ITEM_OUT_PREVIOUS_TOPSTOCK',
  },
}

/** Shows where a missing item may be, and adds it to the report. The next scan closes the message. */
export async function explainOut(screen: Screen, section: SectionWorkSection, found: ItemNotOnShelfResult) {
  const { message, item, bin: taskLocation, backroomQty: binnedQty, shelfCapacity: shelfCap } = found
  const { upcNbr: upc, itemNbr } = item
  // A code without a row is logged as plain ITEM_OUT and then dropped, with no report and no
  // message.
  const reason = reasons[message]
  logEvent(reason?.action ?? 'ITEM_OUT', 'SYSTEM', { item: { upc, itemNbr } })
  if (!reason) return
  const { title, msg, picture, taskType } = reason
  if (taskType) {
    // Only PICK adds the bin and its quantity. For other codes the spread of `false` adds nothing.
    const task = { taskType, ...(message === 'PICK' && { taskLocation, binnedQty }) }
    reportOut(section, { upc, itemNbr, description: found.description, shelfCap, ...task })
  }
  if (!screen.inFront) return
  const lines = [text(msg), ...(await moreAbout(message, upc))]
  // Asking for the places takes time, and the associate may have left the screen meanwhile, so
  // this is checked again.
  if (!screen.inFront) return
  $audio.notify()
  $kvModal.start({
    title: text(message === 'LTO' && appScope.international ? 'dcOutTextIntl' : title),
    content: { component: OutNotice, props: { lines, picture } },
    hasNoButtons: true,
    shouldEnableScanner: true,
    scanToClose: true,
  })
}

async function moreAbout(message: string, upc: string): Promise<string[]> {
  if (message === 'LTO') return [text('spreadFillText')]
  if (message !== 'MULTILOCATIONS') return []
  const { GetProductLocations } = ItemLookupServicesPublic
  const asked = GetProductLocations({ user: user.getUser(), upc, isBackroom: false, isSalesFloor: true })
  // Without an answer the list is empty, and the message shows without places instead of not at
  // all.
  const places = (await answerTo(asked, 'errItemLoc'))?.aisle.map(({ formatted }) => formatted) ?? []
  return places.length ? [listed(places)] : []
}

/** Shortens a list of more than three places to the first two and the number of the others. */
function listed(places: string[]) {
  // Three places are listed in full. Five become the first two and the number 3.
  if (places.length <= 3) return places.join(', ')
  const [first, second] = places as [string, string]
  return text('aisleLocList', {
    '<aisleLoc1>': first,
    '<aisleLoc2>': second,
    '<number>': places.length - 2,
  })
}
