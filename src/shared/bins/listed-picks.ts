import { ref, type Ref } from 'vue'
import type { BinPickItem, PicksInBin } from '@/back-end/adapters/picks-in-bin'
import { changesInDoubt } from '@/back-end/changes-in-doubt'
import type { WrapperOptions } from '@/back-end/operation'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import type { Operation } from '@/back-end/operations/logging'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { quantityOf, sum } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, report, unlogged, useAnswer, type WhenFailed } from '@/kit/ask-back-end'
import { repeatable, seenAt, settled, succeeds, tellMade } from '@/kit/changes'
import type { RowAction } from '@/kit/lists/row-action'
import { isStillTrue } from '@/kit/still-true'
import { inPopup } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { typeUpc } from './bin-work'
import { binChange, inBin, type BinChange, type NamedBin } from './binned'

type Ask = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
) => Promise<Result>

/** Picks from a bin's list. `before` and `after` are the quantities that the sales floor needs. */
const picked = changesInDoubt<BinChange>({
  name: 'picked',
  async now({ bin: { sgln }, upc }) {
    return needOf(upc, await unlogged(PickingServicesPublic.GetPicksInBin, { sgln, allDepts: true }))
  },
})

/** The quantity to pick, in pieces. It is 0 for an item that is not on the list. */
function needOf(upc: string | number, { currentBinItems }: PicksInBin): number | undefined {
  const listed = currentBinItems.find(({ item }) => item.upc === upc)
  return listed ? quantityOf(listed.item.displayQuantity) : 0
}

interface ListedPicks<Item> {
  bin?: NamedBin
  /** Sends requests with or without a record in the usage log, as the screen needs it. */
  ask: Ask
  labelContext: 'item' | 'backroomToolItem'
  itemOf: (pick: BinPickItem) => Item
  whenListed?: () => void
  whenNotListed: WhenFailed
  whenFound: (item: Item) => void
  whenDropped?: () => void
}

/** The items to pick from a bin. An item leaves the list once it is picked or reported as missing. */
export function useListedPicks<Item extends BinPickItem>(
  screen: Screen,
  {
    bin = { bin: '', sgln: '' },
    ask,
    labelContext,
    itemOf,
    whenListed,
    whenNotListed,
    whenFound,
    whenDropped,
  }: ListedPicks<Item>,
) {
  const { sgln } = bin
  const items = ref([]) as Ref<Item[]>
  /** The quantities to pick by UPC, in pieces. */
  const needs = new Map<number, number | undefined>()
  screen.on('scanned', (upc) => void find(upc))

  const picks = useAnswer(screen, {
    ask: readPicks,
    whenAnswered: list,
    whyFailed: 'errGetBinPickList',
    whenFailed: whenNotListed,
  })

  function readPicks() {
    return ask(PickingServicesPublic.GetPicksInBin, { sgln, allDepts: true })
  }

  function list({ currentBinItems }: PicksInBin) {
    needs.clear()
    for (const { item } of currentBinItems) needs.set(item.upc, quantityOf(item.displayQuantity))
    items.value = currentBinItems.map(({ item }) => itemOf(item))
    whenListed?.()
  }

  /** Whether the sales floor still needs the quantity on the list. A colleague may have picked from the same bin. */
  async function isStillNeeded({ upc, description }: BinPickItem, whenFailed: WhenFailed) {
    let found: PicksInBin
    const shown = needs.get(upc)
    return isStillTrue({
      shown,
      async read() {
        found = await readPicks()
        const need = needOf(upc, found)
        const hasRisen = need !== undefined && shown !== undefined && need > shown
        if (!hasRisen) return need
        // Sales raise the need, so a higher quantity is no sign of a colleague's pick.
        list(found)
        return shown
      },
      whenNew(need) {
        list(found)
        return text(need === 0 ? 'picksDone' : 'picksLeft', { '^^^': description, '###': need ?? '' })
      },
      whenFailed,
    })
  }

  const listedAs = (upc: string | number) => items.value.find((item) => item.upc === Number(upc))

  /** A barcode that is not on the list may be that of an item's case. */
  async function find(scanned = '') {
    const listed = listedAs(scanned)
    if (listed) return offer(listed)
    const call = ask(PickingServicesPublic.GetOruItemInfoForUPC, { upc: scanned })
    const found = await answerTo(call, inPopup('errItemDetails'))
    if (!found) return
    const inCase = listedAs(found.oruItemInfo.primeUpcNbr)
    if (inCase) await offer(inCase)
    else $kvToastr.error(text('errNotInPickList'), 5000)
  }

  /** Offers an item for picking, unless a former pick of it got no reply but was made. The list is read again then. */
  async function offer(item: Item) {
    const former = await settled(picked, inBin(sgln, item.upc))
    if (!former) return
    tellMade(former)
    if (former.length) void picks.ask()
    else if (await isStillNeeded(item, 'errGetBinPickList')) whenFound(listedAs(item.upc) ?? item)
  }

  /** Sends a pick and returns whether it was made. `quantity` may be in cases, `qtyPicked` is in pieces. */
  async function pick(item: BinPickItem, quantity: number, qtyPicked = quantity): Promise<boolean> {
    const sent = binChange(bin, item, -qtyPicked, needs.get(item.upc))
    const change = () =>
      picked.make(sent, () => ask(PickingServicesPublic.WorkPick, { sgln, pickItem: item, qtyPicked }))
    const words = seenAt(sent.name, bin.bin)
    const whenRefused = unlessDone(item, inPopup('errPickFail'))
    if (!(await succeeds(words, change, whenRefused, { lookAgain: picks.ask }))) return false
    $kvToastr.success(text('pickSuccess'), 5000)
    needs.set(item.upc, sent.after)
    // The list may have been read again since the scan.
    const listed = listedAs(item.upc)
    const left = sum(listed?.displayQuantity ?? 0, -quantity)
    if (listed && left > 0) listed.displayQuantity = left
    else drop(item)
    return true
  }

  /** Reports a refusal only if the item is still needed. Otherwise a colleague was quicker, which is no failure. */
  const unlessDone = (item: BinPickItem, whenRefused: WhenFailed) => async (failure: unknown) => {
    if (await isStillNeeded(item, whenRefused)) report(failure, whenRefused)
  }

  async function remove(item: Item) {
    if (!(await isStillNeeded(item, 'errRemoveItemFromBin'))) return
    const removal = () => ask(BinningServicesPublic.RemoveItemFromBin, { sgln, item })
    const words = repeatable(text('outOfBin', { '^^^': item.description, '###': bin.bin }))
    const whenRefused = unlessDone(item, 'errRemoveItemFromBin')
    if (await succeeds(words, removal, whenRefused, { lookAgain: picks.ask })) drop(item)
  }

  function drop({ upc }: BinPickItem) {
    items.value = items.value.filter((item) => item.upc !== upc)
    whenDropped?.()
  }

  return {
    picks,
    items,
    pick,
    search: (): HeaderAction => ({
      label: text('searchText'),
      icon: 'search',
      async onTap() {
        const upc = await typeUpc()
        if (Number(upc)) void find(upc)
        else $kvToastr.error(text('errScanEnterUPC'), 3000)
      },
    }),
    actions: (item: Item): RowAction[] => [
      {
        name: text('print'),
        onTap: () => $printerSetup.show({ context: labelContext, id: item.itemNbr }),
      },
      { name: text('itemMissing'), onTap: () => void remove(item) },
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc: item.upc }) },
    ],
  }
}
