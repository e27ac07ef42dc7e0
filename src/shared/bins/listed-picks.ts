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

/** What was picked from a list. Before and after are how many the sales floor needs: the list doesn't tell more. */
const picked = changesInDoubt<BinChange>({
  name: 'picked',
  async now({ bin: { sgln }, upc }) {
    return needOf(upc, await unlogged(PickingServicesPublic.GetPicksInBin, { sgln, allDepts: true }))
  },
})

/** How many are to be picked, in pieces. Nothing is to be picked of what is not listed. */
function needOf(upc: string | number, { currentBinItems }: PicksInBin): number | undefined {
  const listed = currentBinItems.find(({ item }) => item.upc === upc)
  return listed ? quantityOf(listed.item.displayQuantity) : 0
}

interface ListedPicks<Item> {
  bin?: NamedBin
  /** Whether or not the usage log is told. */
  ask: Ask
  labelContext: 'item' | 'backroomToolItem'
  itemOf: (pick: BinPickItem) => Item
  whenListed?: () => void
  whenNotListed: WhenFailed
  whenFound: (item: Item) => void
  whenDropped?: () => void
}

/** The items to pick from a bin. A scan or a typed UPC finds one; what is picked, or is not there, leaves the list. */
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
  /** How many of each are to be picked, in pieces, by UPC. */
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

  /** Whether the sales floor still needs what the list shows of it: a colleague may pick from the same bin. */
  async function isStillNeeded({ upc, description }: BinPickItem, whenFailed: WhenFailed) {
    let found: PicksInBin
    const shown = needs.get(upc)
    return isStillTrue({
      shown,
      async read() {
        found = await readPicks()
        const need = needOf(upc, found)
        if (!(need! > shown!)) return need
        // Each sale makes it more, which is no colleague's doing.
        list(found)
        return shown
      },
      whenNew(need) {
        list(found)
        return `${description}: ${text('picksText')} ${need ?? ''}`
      },
      whenFailed,
    })
  }

  const listedAs = (upc: string | number) => items.value.find((item) => item.upc === Number(upc))

  /** What is not listed may be the barcode of a case. */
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

  /** Once it is clear what became of a former pick of the same. If that was made, the list is read again first. */
  async function offer(item: Item) {
    const former = await settled(picked, inBin(sgln, item.upc))
    if (!former) return
    tellMade(former)
    if (former.length) void picks.ask()
    else if (await isStillNeeded(item, 'errGetBinPickList')) whenFound(listedAs(item.upc) ?? item)
  }

  /** Tells whether it was picked. The quantity is as the item shows it, which may be in cases. */
  async function pick(item: BinPickItem, quantity: number, qtyPicked = quantity): Promise<boolean> {
    const sent = binChange(bin, item, -qtyPicked, needs.get(item.upc))
    const change = picked.make(sent, () =>
      ask(PickingServicesPublic.WorkPick, { sgln, pickItem: item, qtyPicked }),
    )
    const words = seenAt(sent.name, bin.bin)
    const whenRefused = unlessDone(item, inPopup('errPickFail'))
    if (!(await succeeds(words, change, whenRefused, { lookAgain: picks.ask }))) return false
    $kvToastr.success(text('pickSuccess'), 5000)
    needs.set(item.upc, sent.after)
    // The list may have been read anew since the item was scanned.
    const listed = listedAs(item.upc)
    const left = sum(listed?.displayQuantity ?? 0, -quantity)
    if (listed && left > 0) listed.displayQuantity = left
    else drop(item)
    return true
  }

  /** What a colleague has done already is no failure. */
  const unlessDone = (item: BinPickItem, whenRefused: WhenFailed) => async (failure: unknown) => {
    if (await isStillNeeded(item, whenRefused)) report(failure, whenRefused)
  }

  async function remove(item: Item) {
    if (!(await isStillNeeded(item, 'errRemoveItemFromBin'))) return
    const removal = ask(BinningServicesPublic.RemoveItemFromBin, { sgln, item })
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
