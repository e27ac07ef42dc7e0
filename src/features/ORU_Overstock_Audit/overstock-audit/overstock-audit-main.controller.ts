import { computed, reactive, ref } from 'vue'
import type { OruItemInfo } from '@/back-end/adapters/item-info'
import type { ProductLocations } from '@/back-end/adapters/product-locations'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { $kvAdvPopup, askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import type { RowAction } from '@/kit/lists/row-action'
import { typeUpc } from '@/shared/bins/bin-work'
import { useItemsSent } from '@/shared/items/items-sent'
import { OverstockAuditServices, type AuditedItem } from '../services/overstockAudit.service'
import { categoryNames, useDepartments } from './results/names'
import { StockStatus } from './results/stock-status'

interface OverstockScanItem extends OruItemInfo, AuditedItem {
  itemLocations?: ProductLocations
}

const PICK_RULE_SENSITIVITY = 4

/** The associate can't leave the screen while an item is being looked up. */
const STAYING = { isChange: true }

/** Audits overstock. Scanned items that the sales floor needs are listed, and the associate judges each of them. */
export function OverstockAuditMainController(screen: Screen<'overstockAuditMain'>) {
  const scannedItems = ref<OverstockScanItem[]>([])
  /** Scanned items that the sales floor doesn't need. They are only counted. */
  const totalItems = ref<OverstockScanItem[]>([])
  const all = () => [...scannedItems.value, ...totalItems.value]
  const departments = useDepartments(screen)
  // After a lost reply, the results can't show whether this audit was recorded.
  const itemsSent = useItemsSent('overstockAudits', text('overstockAuditToolText'))

  screen.header(() => ({
    title: text('overstockAuditToolText'),
    actions: [
      { label: text('searchText'), icon: 'search', onTap: () => typeUpc().then(getItem) },
      { label: text('moreText'), icon: 'more', onTap: showMenu },
    ],
  }))
  screen.on('scanned', getItem)
  screen.on('keySearch', getItem)
  screen.unfinished({
    isThere: () => !!scannedItems.value.length,
    async ask() {
      const title = text(screen.inFront ? 'updatesNotSavedTitle' : 'overstockAuditToolText')
      const isGivenUp = await askYesOrNo(title, itemsSent.warning() + text('confirmCancelBin'))
      if (isGivenUp) itemsSent.giveUp()
      return !!isGivenUp
    },
  })

  async function getItem(scanned = '') {
    if (!scanned) return
    const known = withUpc(scanned)
    if (known) return scanAgain(known)
    const asked = { user: user.getUser(), upc: scanned }
    const found = await answerTo(
      PickingServicesPublic.GetOruItemInfoForUPC(asked),
      (failure) => (failedWith(failure, 404) ? 'itemNotFound' : 'errItemLookup'),
      STAYING,
    )
    if (!found) return
    // The scanned barcode may differ from the UPC under which the store lists the item.
    const same = withUpc(found.oruItemInfo.upc)
    if (same) return scanAgain(same)
    await add({ ...found.oruItemInfo, numScans: 1, qty: perScan(found.oruItemInfo) })
  }

  const withUpc = (wanted: string | number) => all().find(({ upc }) => upc === Number(wanted))

  function scanAgain(item: OverstockScanItem, times = 1) {
    item.numScans += times
    if (scannedItems.value.includes(item)) item.qty += times * perScan(item)
  }

  async function add(info: OverstockScanItem) {
    const item = reactive(info)
    void showPlaces(item)
    const { itemNbr, upc, primeItemNbr, primeUpcNbr, qty } = item
    const answer = await answerTo(
      PickingServicesPublic.MightPick({
        user: user.getUser(),
        pickRuleSensitivity: PICK_RULE_SENSITIVITY,
        itemNbr,
        upc,
        primeItemNbr,
        primeUpcNbr,
        qty,
      }),
      () => $kvToastr.error(text('errItemDetails'), 5000),
      STAYING,
    )
    if (!answer) return
    const list = Number(answer.pickNeed ?? 0) === 0 ? totalItems : scannedItems
    list.value.push(item)
  }

  /** Tapping the chosen verdict again removes it. */
  function changeSelected(item: OverstockScanItem, code: number) {
    item.stockStatus = item.stockStatus === code ? undefined : code
  }

  function finalize() {
    if (!scannedItems.value.length) return $kvToastr.error(text('errNoItemsScanned'), 5000)
    if (scannedItems.value.every(({ stockStatus }) => stockStatus)) return void finalizeOverstockAudit()
    $kvAdvPopup.show({
      title: text('errText'),
      msg: text('errItemsNotFinalized'),
      rightTap: () => void finalizeOverstockAudit(),
    })
  }

  async function finalizeOverstockAudit() {
    for (const item of scannedItems.value) {
      item.stockStatus ??= StockStatus.fit.code
      item.flagged = true
    }
    const entries = all().map((item) => ({ ...item, quantity: item.numScans }))
    const recorded = await itemsSent.findRecorded(entries)
    if (!recorded) return
    if (recorded.size) leaveOut(recorded)
    else {
      const { words, change } = itemsSent.send(entries, () =>
        OverstockAuditServices.FinalizeOverstockAudit({ user: user.getUser(), items: all() }),
      )
      if (!(await succeeds(words, change, 'errNoOaFinalize'))) return
      clear()
    }
    $kvToastr.success(text('oaFinalized'), 5000)
  }

  /** The associate says that these scans are recorded already. Later scans stay listed. */
  function leaveOut(recorded: Map<number, number>) {
    for (const item of all()) scanAgain(item, -(recorded.get(item.upc) ?? 0))
    for (const list of [scannedItems, totalItems])
      list.value = list.value.filter(({ numScans }) => numScans > 0)
  }

  function clear() {
    scannedItems.value = []
    totalItems.value = []
  }

  function showMenu() {
    $kvContextMenu.showContextMenu({ menuOptions: [{ desc: text('auditReport'), onTap: showAuditReport }] })
  }

  function showAuditReport() {
    void $stateLoader.go('overstockAuditResults')
    // Loads the names ahead, while the associate looks at the results of the departments.
    categoryNames().catch(() => {})
  }

  return {
    scannedItems,
    totalNumScans: computed(() => all().reduce((sum, { numScans }) => sum + numScans, 0)),
    deptOf: ({ acctDeptNbr }: OverstockScanItem) => departments.shortNameOf(acctDeptNbr),
    changeSelected,
    actions: ({ upc }: OverstockScanItem): RowAction[] => [
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc }) },
    ],
    finalize,
    cancelOa() {
      itemsSent.giveUp()
      clear()
    },
  }
}

/** A scan counts a whole case, or one piece if the size of a case is unknown. */
const perScan = ({ casePackQty }: OruItemInfo) => casePackQty || 1

/** If the request fails, the item is shown without its places. */
async function showPlaces(item: OverstockScanItem) {
  const asked = { user: user.getUser(), upc: item.upc, allLocations: true }
  item.itemLocations = await ItemLookupServicesPublic.GetProductLocations(asked).catch(() => undefined)
}
