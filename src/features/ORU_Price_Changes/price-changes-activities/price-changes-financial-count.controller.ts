/*
 * Ties one reactive total to what the store holds, what the associate types and what weighed
 * labels add. `item.priceChangeQuantity` is the quantity the store is known to have, and
 * `total.qty` the one on the screen; their difference decides whether leaving needs a question.
 * Entering the screen checks the printer first and then loads the item, whose numbers later scans
 * are matched with. Saves go through `saveCount`, which brings the known quantity up to date, or
 * makes it undefined when the outcome is in doubt.
 */
import { computed, reactive } from 'vue'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { quantityOf } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { $bulkAddPopup } from '@/kit/quantity/ask-for-bulk-add'
import type { QtyInputModel } from '@/kit/quantity/quantity'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { isOnNoFile } from '@/shared/items/typed-number'
import { readWeighedLabel } from '@/shared/items/weighed-label'
import { askToCancelPriceChange, countForPriceChange } from '@/shared/price-changes/price-change-count'
import { readShownItem } from '../services/adapters/priced-item'
import { printerGate } from '../services/printer-gate'
import { tell, tellFailure } from '../services/telling'
import { countAtStore, isStillCounted } from './counting/counted-by-others'
import { saveCount, useWeighedCount, type CountedForPrice } from './counting/weighed-count'

/**
 * The screen for the financial count of a price change: the quantity whose value changes with the price. It doesn't
 * change the on-hand quantity.
 */
export function PriceChangesFinancialCountController(screen: Screen<'price-changes-financial-count'>) {
  const isScanCountItem = screen.params.isScanCountItem === 'true'
  const item: CountedForPrice = { ...JSON.parse(screen.params.item ?? '{}'), isScanCountItem }
  const isSipc = screen.params.isSipc === 'true'
  /** The list of an aisle holds the quantity, but a scanned item comes without it. */
  const isCountToFind = !isSipc && item.priceChangeQuantity === undefined
  // This must follow the check for undefined above. With zero as the known quantity, an empty
  // field counts as unchanged, and the screen can be left without a question.
  item.priceChangeQuantity ??= 0
  const total: QtyInputModel = reactive({
    qty: countSoFar(item),
    limit: 99999,
    fractions: true,
    inputType: 'vml',
    itemInfo: { description: item.description, itemNbr: item.itemNumber, upc: item.upc },
  })
  // Shares `item` and `total` with this screen instead of copying them, so an added or undone
  // weight shows in the field and in `isUnsaved`.
  const weighed = useWeighedCount(item, total)
  /** Whether the associate has submitted or left the count. */
  let isDone = false

  const about = useAnswer(screen, {
    async ask() {
      const options = { user: user.getUser(), upc: item.upc, itemNbr: item.itemNumber }
      // The three run at once. Only an item that is not on file, or a count that can't be read, is
      // tolerated; another failure fails the whole load.
      const [chain, offering, counted] = await Promise.all([
        // The item's number may be that of its prime item, which the store may not have on file.
        ItemLookupServicesPublic.GetItemXRefChain(options).catch((failure) =>
          isOnNoFile(failure) ? [] : Promise.reject(failure),
        ),
        ItemLookupServicesPublic.GetProductOffering(options),
        // If this fails, the quantity is read again before it is replaced.
        isCountToFind ? countAtStore(item).catch(() => undefined) : undefined,
      ])
      item.acctDeptNbr = offering.accountingDepartment?.number
      // An entry made during the loading is kept. If the store has 12.5, an empty field shows
      // 12.5, but a typed 3 stays and counts as unsaved.
      if (counted !== undefined) {
        item.priceChangeQuantity = counted
        total.qty ??= countSoFar(item)
      }
      const numbers = [item.itemNumber, offering.item.number, ...chain.map(({ itemNbr }) => itemNbr)]
      return { numbers: numbers.map(Number), item: readShownItem(offering) }
    },
    whyFailed: 'failedToLoadItemInfo',
    waitsFor: () => text('loadingItemInformation'),
  })

  const setUpFor = { retailGroupDescription: text('variableMeatLabel') }
  const hasPrinter = printerGate({
    ...setUpFor,
    isOpen: () => !isScanCountItem || !!$printerSetup.getCurrentSettings().printer,
    whenClosed: 'printerMustBeLinkedToWorkVmls',
    leave,
  })

  screen.header(() => ({
    title: text('priceChanges'),
    actions: isScanCountItem ? [{ label: text('moreText'), icon: 'more', onTap: showMenu }] : [],
  }))

  const showMenu = () =>
    $kvContextMenu.showContextMenu({
      menuOptions: [
        {
          desc: text('printerSetupText'),
          onTap: () => void $stateLoader.go('price-changes-printer-setup', setUpFor),
        },
        { desc: text('reprintLastVml'), onTap: () => void weighed.reprint() },
        { desc: text('undoLastScan'), onTap: () => void weighed.undo() },
      ],
    })

  // An answer that is already there is kept, so entering the screen again doesn't load the item
  // twice.
  screen.onEntered(() => {
    if (hasPrinter() && !about.answer) void about.ask()
  })

  screen.on('scanned', (scanned = '') => {
    if (!isScanCountItem) return tellFailure('canOnlyScanCountVmlItems')
    if (tellRefusedEntry(total)) return
    const label = readWeighedLabel(scanned, item.itemNumber)
    // The label may carry any number from the chain of the item. Before the item is loaded there
    // are no numbers, so each label is refused.
    if (label && about.answer?.numbers.includes(label.itemNbr)) void weighed.add(label.weight)
    else tellFailure('itemScannedDidNotMatchItemToCount')
  })

  // A price change created on this device asks even if the quantity is untouched, because leaving
  // would abandon the change itself.
  screen.unfinished({
    isThere: () => !isDone && (isSipc || isUnsaved()),
    ask: isSipc ? askToCancelPriceChange : askToSave,
  })

  // An undefined quantity means that a save may or may not have reached the store, so it is
  // unsaved whatever the field shows. An empty field counts as 0: emptying it after 12.5 was saved
  // asks.
  function isUnsaved() {
    const saved = quantityOf(item.priceChangeQuantity)
    return saved === undefined || !!total.refusedEntry || saved !== (quantityOf(total.qty) ?? 0)
  }

  async function askToSave(): Promise<boolean> {
    const isInDoubt = item.priceChangeQuantity === undefined
    const question = isInDoubt
      ? 'updatesMaybeNotSavedText'
      : 'yourChangesHaveNotBeenSavedWouldYouLikeToSaveYourCount'
    const isWanted = await askYesOrNo(text('saveCount'), text(question))
    // True lets the associate leave. "No" does so without saving, while a dialog closed without an
    // answer, like a failed save, keeps the screen open.
    if (!isWanted) return isWanted === false
    const isSaved = await saveCount(item, total.qty, {
      isFinal: false,
      mayReplace,
      whenFailed: 'failedToSaveFinancialCount',
    })
    if (isSaved) tell('savedFinancialCount')
    return isSaved
  }

  // Used by the two saves of the shown total. Weighed scans don't pass it, as they take over the
  // count of others before adding.
  const mayReplace = () => isStillCounted(item, total)

  async function submit() {
    if (tellRefusedEntry(total)) return
    const isSaved = await saveCount(item, total.qty, {
      isFinal: true,
      mayReplace,
      whenFailed: 'failedToSubmitFinancialCount',
    })
    if (!isSaved) return
    tell('submittedFinancialCount')
    if (isSipc) countForPriceChange()
    leave()
  }

  // `isDone` must be set first, or going back would ask about the count. If another screen is in
  // front by now, going back would close that one instead.
  function leave() {
    isDone = true
    if (screen.inFront) void screens.back()
  }

  return {
    upc: item.upc,
    countReason: item.countReason ?? '',
    isScanCountItem,
    about,
    item: computed(() => about.answer?.item),
    total,
    addMore: () => void $bulkAddPopup.start(total),
    submit,
  }
}

/** A zero from the store means that nobody has counted yet, unless the count was submitted. */
function countSoFar({ priceChangeQuantity, priceChangeStatus }: CountedForPrice) {
  // A stored 0 gives an empty field, but stays 0 with the status PCCOUNTED; 12.5 is shown in both
  // cases.
  const counted = quantityOf(priceChangeQuantity)
  return priceChangeStatus === 'PCCOUNTED' ? counted : counted || undefined
}
