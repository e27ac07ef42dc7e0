import { shallowRef } from 'vue'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { wasUnanswered } from '@/back-end/service-error'
import { isHomeStore } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { broadcast } from '@/core/events'
import { markup } from '@/core/markup'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { loggedTogether, succeeds } from '@/kit/ask-back-end'
import { $kvModal } from '@/kit/dialogs/modal'
import { useBinActions } from '@/shared/bins/bin-actions'
import { binSelectionOf, isListed, type BinSelection } from '@/shared/bins/bin-selection'
import { deletePrecount, isPrecounted } from '@/shared/bins/precount'
import { BinningServices } from '../services/binning.service'
import { scannedBins } from './choosing-a-bin/scanned-bins'
import { holdsMore } from './filling-a-bin/holds-more'

interface Change {
  make: () => Promise<unknown>
  isMade: () => Promise<boolean>
}

const SECTION = 'MoveItemBinList'

/** Puts an item into another of its bins. */
export function MoveItemBinListController(screen: Screen<'moveItemBinList'>) {
  const { binList, item: movedItem, qty, fromState, ...given } = screen.params.binListObject!
  const fromSgln = given.fromSgln.trim()
  const totalBinList = shallowRef(binList.filter((listed) => binSelectionOf(listed)?.sgln !== fromSgln))
  let isMoving = false

  screen.header(() => ({ title: text('moveItem'), menu: false }))
  // Whoever left now could put the item into a second bin.
  screen.onBeforeLeave(() => !isMoving)

  screen.on('scanned', async (scanned = '') => {
    if (!isHomeStore()) return $audio.error()
    const found = await scannedBins(scanned, SECTION)
    if (found) void selectedBin(found.pop())
  })

  async function selectedBin(bin: BinSelection | undefined) {
    if (!bin || !isListed(bin, totalBinList.value)) return $kvToastr.success(text('scanBinInListText'), 3000)
    const isCounted = fromState === 'backroomToolMain' && (await isPrecounted(bin.sgln, SECTION))
    if (isCounted === undefined) return
    if (!isCounted) return move(bin)
    const question = text('confirmMove', { '^^^': bin.bin })
    $kvModal.start({
      title: text('movePrecountedBin'),
      content: markup`${question}<br><br>${text('movePrecountedBinDesc')}`,
      hasTwoButtons: true,
      rightBtnText: text('moveTxt').toUpperCase(),
      rightBtnAction() {
        void deletePrecount(bin.sgln, SECTION)
        void move(bin)
      },
    })
  }

  async function move({ sgln }: BinSelection) {
    isMoving = true
    const isMoved = await takeTo(sgln)
    isMoving = false
    if (!isMoved) return
    if (screen.inFront) await screens.back()
    broadcast('itemMovedSuccess', { movedItem })
  }

  /** What was taken out of the bin in hand is not taken out again when the rest went wrong. */
  async function takeTo(sgln: string): Promise<boolean> {
    const { item, itemInfo = item } = movedItem
    const isInHand = fromState === 'backroomToolMain' && !movedItem.isTakenOut
    const taken = { sgln: fromSgln, item }
    const put = { sgln, binQty: qty, itemList: [itemInfo] as const }
    const call = loggedTogether(SECTION, isInHand ? taken : put)
    if (isInHand) {
      const removal = once(fromSgln, {
        make: () => call(BinningServicesPublic.RemoveItemFromBin, taken),
        isMade: async () => !(await holdsMore(SECTION, taken)),
      })
      if (!(await succeeds(removal, telling('errRemoveItemFromBin')))) return false
      movedItem.isTakenOut = true
    }
    const { qty: quantity } = binList.find((listed) => binSelectionOf(listed)?.sgln === sgln)!
    const binning = once(sgln, {
      make: () => call(BinningServices.FinalizeBin, put),
      isMade: () => holdsMore(SECTION, { sgln, item, quantity }),
    })
    return succeeds(binning, telling('errAddItemToBin'))
  }

  /** What got no answer may have come about all the same, and is not made twice. */
  async function once(sgln: string, { make, isMade }: Change) {
    const { unanswered } = movedItem
    if (unanswered?.sgln === sgln && (await unanswered.isMade())) return
    movedItem.unanswered = undefined
    try {
      await make()
    } catch (failure) {
      if (wasUnanswered(failure)) movedItem.unanswered = { sgln, isMade }
      throw failure
    }
  }

  return {
    headerText: isHomeStore() ? text('scanBinToMove') : undefined,
    totalBinList,
    selectedBin,
    refusesScans: !isHomeStore(),
    actions: useBinActions(screen, SECTION, totalBinList),
  }
}

/** Also of what the associate gave up: it may have come about. */
const telling = (key: TextKey) => () => $kvModal.start({ title: text('errText'), content: text(key) })
