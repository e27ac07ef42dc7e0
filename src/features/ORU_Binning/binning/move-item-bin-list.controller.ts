/*
 * Shows the bins that an item can be moved to and moves it to the chosen one. A scan is first
 * resolved to bins by scannedBins, while a tap calls selectedBin directly; both end there, where
 * the choice is checked against the current list before moveTo runs.
 */
import { shallowRef } from 'vue'
import { isHomeStore } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { useBinActions } from '@/shared/bins/bin-actions'
import { binSelectionOf, isListed, type BinSelection, type ListedBin } from '@/shared/bins/bin-selection'
import { dropDeleted } from '@/shared/bins/deleted-bins'
import { scannedBins } from './choosing-a-bin/scanned-bins'
import { moveTo, SECTION } from './moving-an-item/move-to'

/** Moves an item to another bin that holds it, too. */
export function MoveItemBinListController(screen: Screen<'moveItemBinList'>) {
  const moved = screen.params.binListObject!
  // An entry without an sgln stays listed, because undefined differs from the sgln of the bin the
  // item comes from.
  const isOther = (listed: ListedBin) => binSelectionOf(listed)?.sgln !== moved.list.bin.sgln
  const totalBinList = shallowRef(moved.binList.filter(isOther))

  screen.header(() => ({ title: text('moveItem'), menu: false }))
  screen.on('scanned', async (scanned = '') => {
    if (!isHomeStore()) return $audio.error()
    const found = await scannedBins(scanned, SECTION, { isChange: true })
    // An undefined result means the associate has already seen a message. With an empty one,
    // dropDeleted gets its turn first, and only if it reports nothing dropped does
    // selectedBin(undefined) ask for a listed bin.
    if (found && (found.length || !(await dropDeleted(screen, totalBinList)))) void selectedBin(found.pop())
  })

  async function selectedBin(bin: BinSelection | undefined) {
    if (!bin || !isListed(bin, totalBinList.value)) return $kvToastr.error(text('scanBinInListText'), 3000)
    const isMoved = await moveTo(moved, bin)
    const { upc } = moved.item.item
    // The item stays listed if the move failed, but not if an earlier request had moved it already.
    if (!isMoved && moved.list.entries().some(({ item }) => item.upc === upc)) return
    // If another screen has come to the front meanwhile, going back would close that one instead.
    if (screen.inFront) await screens.back()
    if (isMoved) broadcast('itemMovedSuccess', { movedItem: moved.item })
  }

  return {
    headerText: text(isHomeStore() ? 'scanBinToMove' : 'tapBinToMove'),
    totalBinList,
    selectedBin,
    refusesScans: !isHomeStore(),
    actions: useBinActions(screen, SECTION, totalBinList),
  }
}
