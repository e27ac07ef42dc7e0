import { reactive } from 'vue'
import type { OruItemInfo } from '@/back-end/adapters/item-info'
import type { BackroomLocation } from '@/back-end/adapters/product-locations'
import { departmentIn } from '@/back-end/adapters/store'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { markup } from '@/core/markup'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { loggedTogether, succeeds } from '@/kit/ask-back-end'
import { $kvModal } from '@/kit/dialogs/modal'
import { lookAgainAfter } from '@/kit/telling'
import { deletePrecount, isPrecounted } from '../bins/precount'
import { tellNotPicked } from './pick-failure'
import { askForPick } from './pick-popup'

interface BinPick {
  /** Nothing when it can't be had. */
  findItem: () => Promise<OruItemInfo | undefined>
  bin: BackroomLocation
  appSection: string
  whenPicked: (quantity: number) => void
  /** What got no answer may be picked all the same. It must not be picked twice. */
  whenUnanswered: () => void
  /** The next scan takes the place of the question. */
  scanToClose?: boolean
  /** Hears what is done, with the quantities that are offered and wanted. */
  report?: (action: PickAction, by: 'CLICKED' | 'SYSTEM', quantities?: Quantities) => void
}

type PickAction = 'BIN_REMOVE_PRECOUNT' | 'PICK' | 'PICK_CANCELED'

interface Quantities {
  oldQty: number
  newQty?: number
}

/**
 * Takes an item out of a bin. A bin that was counted ahead of the annual inventory loses that count. Settles once the
 * associate has answered.
 */
export async function pickFromBin(pick: BinPick) {
  const isLeft = screens.whetherLeft()
  const isCounted = await isPrecounted(pick.bin.SGLN!, pick.appSection)
  if (isCounted === undefined || (isCounted && !(await givesUpCount(pick))) || isLeft()) return
  const item = await pick.findItem()
  if (item && !isLeft()) await offer(pick, item).closed
}

async function givesUpCount({ bin, appSection, report }: BinPick) {
  let isWanted = false
  await $kvModal.start({
    title: text('preCountedBin'),
    content: markup`${text('precountedBinTitle')}<br><br>${text('precountedBinPickDesc')}`,
    hasTwoButtons: true,
    rightBtnText: text('continueTxt').toUpperCase(),
    rightBtnAction: () => (isWanted = true),
  }).closed
  if (!isWanted) return false
  report?.('BIN_REMOVE_PRECOUNT', 'CLICKED')
  const deletion = deletePrecount(bin.SGLN!, appSection)
  report?.('BIN_REMOVE_PRECOUNT', 'SYSTEM')
  return !!(await deletion)
}

function offer(pick: BinPick, found: OruItemInfo) {
  const { upc, description, acctDeptNbr, casePackQty } = found
  const item = reactive({ upc, description, acctDeptNbr, numAndDesc: '' })
  // The store's server may leave the case pack out, and nobody may know what the bin holds.
  const offered = pick.bin.type === 'Each' ? 1 : Math.min(casePackQty || 1, pick.bin.qty || Infinity)
  const popup = askForPick({
    item,
    bin: pick.bin.formatted,
    quantity: offered,
    onPick: (quantity) => void work(pick, upc, quantity, offered),
    onCancel: (newQty) => pick.report?.('PICK_CANCELED', 'CLICKED', { oldQty: offered, newQty }),
    shouldEnableScanner: true,
    scanToClose: pick.scanToClose,
  })
  StoreServicesPublic.GetStoreDept({ user: user.getUser() })
    .then((known) => (item.numAndDesc = departmentIn(known, acctDeptNbr)?.numAndDesc ?? ''))
    .catch(() => {})
  return popup
}

async function work(
  { bin, appSection, whenPicked, whenUnanswered, report }: BinPick,
  upc: number,
  quantity: number,
  offered: number,
) {
  // What was said of the pick before is over.
  $kvToastr.remove()
  const quantities = { oldQty: offered, newQty: quantity }
  report?.('PICK', 'CLICKED', quantities)
  const call = loggedTogether(appSection, { upc, pickedQty: quantity, backState: screens.behind?.state })
  const change = call(PickingServicesPublic.WorkUserPick, {
    sgln: bin.SGLN!,
    upc,
    currentUserInputQty: 1,
    pickQty: quantity,
    pickableQtyFromBin: offered,
    pickedByOruRule: 0,
  })
  report?.('PICK', 'SYSTEM', quantities)
  if (!(await succeeds(change, lookAgainAfter(tellNotPicked, whenUnanswered)))) return
  whenPicked(quantity)
  $kvToastr.success(text('pickSuccess'), 5000)
}
