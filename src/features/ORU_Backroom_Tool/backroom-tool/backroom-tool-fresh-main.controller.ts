import { ref } from 'vue'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { $audio } from '@/core/device/audio'
import { sum } from '@/core/formats/quantity'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { asked, seenAt, settled, succeeds } from '@/kit/changes'
import { $kvModal } from '@/kit/dialogs/modal'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import type { RowAction } from '@/kit/lists/row-action'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { isLabelOfBin } from '@/shared/bins/find-bins'
import { typedAsScanned } from '@/shared/items/typed-number'
import type { FreshFreightItem, FreshFreightResult } from '../services/adapters/backroomTool-adapter.service'
import { BackroomToolServices } from '../services/backroomTool.service'
import { SECTION } from './capping-a-bin/usage'
import { askAboutCase, whyNotProcessed } from './fresh-freight/ask-about-case'
import { sharesOf } from './fresh-freight/shares'
import StockCase from './fresh-freight/stock-case.vue'
import { stocked } from './fresh-freight/stocked'

/** An item of the list. `displayQuantity` is what stays in the backroom, in cases for a bulk item. */
interface FreightItem extends FreshFreightItem {
  isBulk: boolean
  displayQuantity: number
}

interface Shares {
  stockQty: number
  /** How many the sales floor needed before this case. */
  need: number
  /** How many stay in the backroom, as shown on the screen. */
  kept: number
}

/**
 * Works a fresh truck case by case: part of a case may go to the sales floor, and the rest is labelled and listed.
 */
export function BackroomToolFreshMainController(screen: Screen<'backroomFreshMain'>) {
  const itemList = ref<FreightItem[]>([])
  /** What was listed of a case whose stocking got no reply, by UPC. */
  const unclear = new Map<number, number>()

  screen.header(() => ({
    title: text('processFreshText'),
    actions: [{ label: text('searchText'), icon: 'search', onTap: showSearch }],
  }))
  screen.on('scanned', (barCode = '') => void process(barCode))
  screen.on('rerunSearch', (upc) => screen.inFront && void process(upc))

  // The start screen looked up the first case already and hands it over.
  screen.onEntered(() => {
    const { oruItem } = screen.params
    screen.params.oruItem = undefined
    if (oruItem) void process(String(oruItem.itemDetails.upc), oruItem)
  })

  async function showSearch() {
    const typed = await $kvSearchBar.showSearchBar({
      placeholder: text('scanCaseOrUpc'),
      inputType: 'tel',
      keyPress: $keypressValidation.validatePallet,
    })
    if (typed) void process(await typedAsScanned(typed))
    else $kvToastr.info(text('scanCaseOrUpc'), 3000)
  }

  async function process(barCode: string, known?: FreshFreightResult) {
    if (!known && (await isLabelOfBin(barCode))) return
    const ask = askAboutCase(barCode)
    const both = Promise.all([known ?? ask.freight(), ask.isBulk()])
    // A case that the sales floor doesn't need is listed and labelled at once, so this is part of a change.
    const wait = { isChange: true }
    const [freight, isBulkItem] = (await answerTo(both, whyNotProcessed('scanFreshText'), wait)) ?? []
    if (!freight || !screen.inFront) return
    const { itemDetails, binList } = freight
    if (await isStocked(itemDetails)) return
    // A listed item keeps its unit, so that cases are never added to pieces.
    const isBulk = listedAs(itemDetails)?.isBulk ?? (!!isBulkItem && itemDetails.casePackQty > 0)
    const item = { ...itemDetails, isBulk }
    const { whole, wanted, stocked: stockQty, kept } = sharesOf(freight, isBulk)
    if (!wanted) return addToList(item, whole)

    $audio.notify()
    // The back key closes this dialog and changes nothing. Scanning the case again asks again.
    $kvModal.start({
      title: text(binList.length ? 'fifoStockText' : 'stockText'),
      content: { component: StockCase, props: { item, binList, quantity: wanted } },
      hasTwoButtons: true,
      leftBtnAction: () => addToList(item, whole),
      rightBtnAction: () => void stock(item, { stockQty, need: freight.returnQty, kept }),
    })
  }

  /** If the back end refuses, the case is not listed, and the message asks the associate to scan it again. */
  async function stock(item: Omit<FreightItem, 'displayQuantity'>, { stockQty, need, kept }: Shares) {
    const { itemNbr, upc, description } = item
    const name = `${stockQty} ${description}`
    const sent = { about: upc, name, before: need, after: Math.max(0, need - stockQty) }
    const change = () =>
      stocked.make(sent, () =>
        logged(SECTION, BackroomToolServices.StockNewFreight, { itemNbr, upc, stockQty }),
      )
    const lookAgain = () => void unclear.set(upc, kept)
    const isDone = await succeeds(asked(name), change, 'stockNewFreightErrorText', { lookAgain })
    if ((isDone || unclear.has(upc)) && kept) addToList(item, kept, isDone)
  }

  /** Checks whether an earlier request without a reply stocked this case. If not, removes what was listed of it. */
  async function isStocked(item: FreshFreightItem): Promise<boolean> {
    const made = await settled(stocked, item.upc)
    if (!made) return true
    const kept = unclear.get(item.upc) ?? 0
    unclear.delete(item.upc)
    const listed = listedAs(item)
    if (made.length) $kvToastr.info(text('caseRecorded', { '^^^': item.description }), 5000)
    if (made.length || !listed) return made.length > 0
    listed.displayQuantity = sum(listed.displayQuantity, -kept)
    if (listed.displayQuantity <= 0) itemList.value = itemList.value.filter((other) => other !== listed)
    return false
  }

  const listedAs = ({ upc }: FreshFreightItem) => itemList.value.find((item) => item.upc === upc)

  /** Lists each item once, the newest on top. */
  function addToList(item: Omit<FreightItem, 'displayQuantity'>, quantity: number, isClear = true) {
    const listed = listedAs(item)
    const others = itemList.value.filter((other) => other !== listed)
    const displayQuantity = sum(listed?.displayQuantity ?? 0, quantity)
    itemList.value = [{ ...(listed ?? item), displayQuantity }, ...others]
    void printLabel(item.itemNbr, isClear)
  }

  function removeItemFromList(item: FreightItem) {
    itemList.value = itemList.value.filter((other) => other !== item)
    $kvToastr.success(text('itemRemovedText'), 2000)
  }

  return {
    itemList,
    actions: (item: FreightItem): RowAction[] => [
      { name: text('printLabel'), onTap: () => showPrinterSetup(item) },
      { name: text('removeItemText'), onTap: () => removeItemFromList(item) },
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc: item.upc }) },
    ],
    finishScanning() {
      // If the same item is scanned after this, it belongs to another truck.
      stocked.forget(...unclear.keys())
      unclear.clear()
      void $stateLoader.go('backroomToolStart')
    },
  }
}

/**
 * Prints in the background, so that the next case can be scanned. If the stocking got no reply, its message stays and
 * the label's message is added below it.
 */
async function printLabel(itemNbr: string, isClear: boolean) {
  const { printer } = $printerSetup.getCurrentSettings()
  const label = { itemNbr, code: '9', description: 'INVENTORY', printer, labelQty: 1 }
  const { success, error, add } = $kvToastr
  const print = () => logged(SECTION, PrinterServicesPublic.printShelfLabel, label)
  const words = seenAt(`${text('printLabel')} ${itemNbr}`, text('printerText'))
  const whenRefused = () => (isClear ? error : add)(explained(text('signLabelErrorMsg') + itemNbr), 2000)
  const tellUnclear = isClear ? undefined : add
  if (await succeeds(words, print, whenRefused, { isAside: true, tellUnclear }))
    (isClear ? success : add)(text('labelPrinted'), 2000)
}

const showPrinterSetup = ({ itemNbr }: FreightItem) =>
  $printerSetup.show({ context: 'freshTruckItem', id: itemNbr, autoPrint: $printerSetup.isAutoPrintOn() })
