import { reactive } from 'vue'
import type { OruItemInfo } from '@/back-end/adapters/item-info'
import type { BackroomLocation } from '@/back-end/adapters/product-locations'
import { departmentIn } from '@/back-end/adapters/store'
import { readAhead } from '@/back-end/read-ahead'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { $kvToastr } from '@/core/overlays/toastr'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, loggedTogether, report } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import { tellNews } from '@/kit/still-true'
import { inPopup } from '@/kit/telling'
import { binChange, binned, heldIn, type NamedBin } from '../bins/binned'
import { tellNotTaken } from '../bins/deleted-bins'
import { askToDeletePrecount, deletePrecount, isPrecounted } from '../bins/precount'
import { formerPicks } from './bin-picks'
import { askForPick } from './pick-popup'

interface BinPick {
  upc: number
  /** Resolves to undefined if the item can't be read. */
  findItem: () => Promise<OruItemInfo | undefined>
  bin: BackroomLocation
  appSection: string
  /** Without a quantity, a former pick turned out to be made. What the screen shows may include it already. */
  whenPicked: (quantity?: number) => void
  /** Called if it is not clear whether the pick was made. The screen then reads its data again. */
  whenUnanswered: () => void
  /** Called if a colleague has changed the content of the bin. */
  whenNew: () => void
  /** A scan closes the question and is handled as usual. */
  scanToClose?: boolean
  /** Reports each step, with the offered and the entered quantity. */
  report?: (action: PickAction, by: 'CLICKED' | 'SYSTEM', quantities?: Quantities) => void
}

type PickAction = 'BIN_REMOVE_PRECOUNT' | 'PICK' | 'PICK_CANCELED'

interface Quantities {
  oldQty: number
  newQty?: number
}

/**
 * Lets the associate take an item out of a bin. If the bin was counted ahead of the annual inventory, that count is
 * deleted. Resolves once the associate has answered.
 */
export async function pickFromBin(pick: BinPick) {
  const isLeft = screens.whetherLeft()
  const counting = isPrecounted(pick.bin.SGLN!, pick.appSection)
  // The quantity of some bins is not known.
  const reading = pick.bin.qty === undefined ? undefined : readAhead(heldIn(namesOf(pick.bin), pick.upc))
  const item = await pick.findItem()
  const isCounted = await counting
  if (!item || isCounted === undefined || isLeft() || (await isPicked(pick, item)) || isLeft()) return
  const bin = reading ? await lookAgain(pick, item, reading) : pick.bin
  if (!bin || isLeft() || (isCounted && !(await givesUpCount(pick))) || isLeft()) return
  await offer({ ...pick, bin }, item).closed
}

/** Offers what is left in the bin. A colleague may have picked from it since the screen was loaded. */
async function lookAgain({ bin, whenNew }: BinPick, { description }: OruItemInfo, reading: Promise<number>) {
  const held = await answerTo(
    reading.then((qty) => ({ qty })),
    (failure) => tellNotTaken(namesOf(bin), failure, () => report(failure, 'errLoading')),
    { isChange: true },
  )
  if (!held || held.qty === bin.qty) return held && bin
  whenNew()
  if (held.qty) return { ...bin, ...held }
  void tellNews(`${bin.formatted}\n${description}: 0`)
}

const namesOf = ({ formatted, SGLN }: BackroomLocation) => ({ bin: formatted, sgln: SGLN! })

/** Whether a former pick of this item was made though no reply came. It must not be made again without asking. */
async function isPicked(
  { bin, whenPicked, whenUnanswered }: BinPick,
  { upc }: OruItemInfo,
): Promise<boolean> {
  const made = await formerPicks(namesOf(bin), upc)
  if (!made?.length) return !made
  whenPicked()
  whenUnanswered()
  return true
}

async function givesUpCount({ bin, appSection, report }: BinPick) {
  if (!(await askToDeletePrecount('precountedBinPickDesc'))) return false
  report?.('BIN_REMOVE_PRECOUNT', 'CLICKED')
  const deletion = deletePrecount(bin.SGLN!, appSection)
  report?.('BIN_REMOVE_PRECOUNT', 'SYSTEM')
  return !!(await deletion)
}

function offer(pick: BinPick, found: OruItemInfo) {
  const { upc, description, acctDeptNbr, casePackQty } = found
  const item = reactive({ upc, description, acctDeptNbr, numAndDesc: '' })
  // The case pack size and the quantity in the bin may be unknown.
  const offered = pick.bin.type === 'Each' ? 1 : Math.min(casePackQty || 1, pick.bin.qty || Infinity)
  const popup = askForPick({
    item,
    bin: pick.bin.formatted,
    quantity: offered,
    onPick: (quantity) => void work(pick, found, quantity, offered),
    onCancel: (newQty) => pick.report?.('PICK_CANCELED', 'CLICKED', { oldQty: offered, newQty }),
    shouldEnableScanner: true,
    scanToClose: pick.scanToClose,
  })
  StoreServicesPublic.GetStoreDept({ user: user.getUser() })
    .then((known) => (item.numAndDesc = departmentIn(known, acctDeptNbr)?.numAndDesc ?? ''))
    .catch(() => {})
  return popup
}

async function work(pick: BinPick, item: OruItemInfo, quantity: number, offered: number) {
  const { bin, appSection, whenPicked, whenUnanswered, report } = pick
  const { upc } = item
  const quantities = { oldQty: offered, newQty: quantity }
  report?.('PICK', 'CLICKED', quantities)
  const call = loggedTogether(appSection, { upc, pickedQty: quantity, backState: screens.behind?.state })
  const sent = binChange(namesOf(bin), item, -quantity, bin.qty)
  const change = () =>
    binned.make(sent, () =>
      call(PickingServicesPublic.WorkUserPick, {
        sgln: bin.SGLN!,
        upc,
        currentUserInputQty: 1,
        pickQty: quantity,
        pickableQtyFromBin: offered,
        pickedByOruRule: 0,
      }),
    )
  report?.('PICK', 'SYSTEM', quantities)
  const whenRefused = inPopup('errPickFail')
  const words = seenAt(sent.name, bin.formatted)
  const tellCounts = (picked?: number) => broadcast('pickedFromBin', sent.bin, upc, picked)
  function lookAgain() {
    tellCounts()
    whenUnanswered()
  }
  if (!(await succeeds(words, change, whenRefused, { lookAgain }))) return
  tellCounts(quantity)
  whenPicked(quantity)
  $kvToastr.success(text('pickSuccess'), 5000)
}

declare module '@/core/events' {
  interface NewsEvents {
    /** The associate has taken an item out of a bin. Without a quantity, nobody knows whether they have. */
    pickedFromBin: [bin: NamedBin, upc: number, quantity?: number]
  }
}
