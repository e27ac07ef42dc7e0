import { computed, onScopeDispose, reactive, ref, shallowReactive, shallowRef } from 'vue'
import { failedWith, wasCancelled } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { loggedTogether, report } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { NamedBin } from '@/shared/bins/binned'
import { isLabelOfBin } from '@/shared/bins/find-bins'
import { nofServices } from '@/shared/items/not-on-file'
import { hasRefusedQuantity } from '@/shared/items/refused-quantity'
import type { CheckBinPickItem } from '../../services/adapters/backroomTool-adapter.service'
import { BackroomToolServices } from '../../services/backroomTool.service'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'
import { asShown, asTold, countedItem, type CountedItem } from './counted-item'
import { note, SECTION } from './usage'

/** How long to wait after the last entry before the items with a raised quantity are looked up again. */
const SETTLED_MS = 3000

/** Does something with an item, such as a pick, and returns whether the bin still holds any of it. */
type Act = (counted: CountedItem) => Promise<boolean>

interface ScanRules {
  bin: NamedBin
  sensitivityLevel?: string
  /** Whether a pick dialog is open. The associate can go on scanning behind it. */
  isAsking: () => boolean
  whenFound: Act
}

interface Asked {
  currentQty: number
  scannedInd: boolean
}

/**
 * The items counted in a bin, by scanning and by typing. Each is listed once, the last scanned on top. Only a scan moves
 * a row, because the associate may be about to type into one.
 */
export function useCountedItems({ bin, sensitivityLevel, isAsking, whenFound }: ScanRules) {
  const { sgln } = bin
  const itemList = ref<CountedItem[]>([])
  const hasStarted = ref(false)
  /** For each item that is being looked up or picked, whether that succeeds. */
  const underWay = shallowReactive(new Map<number, Promise<boolean>>())
  /** The items whose quantity was raised above the store's records. */
  const raised = shallowReactive(new Set<number>())
  let timer: number | undefined
  /** How often the associate has tapped a field or changed a quantity. It shows whether they did so during a lookup. */
  let changes = 0
  const lastScanned = shallowRef<CountedItem>()
  let scans = 0
  /** For each item that was picked completely, the last scan before that. The scans up to it count no more. */
  const lastBeforeGone = new Map<number, number>()

  /** Runs the lookups and picks of one item one after another, so that each scan adds to the result of the last. */
  async function inTurn(upc: number, act: () => Promise<boolean>) {
    const former = underWay.get(upc)
    const own = (async () => {
      await former?.catch(() => {})
      return act()
    })()
    underWay.set(upc, own)
    try {
      return await own
    } finally {
      if (underWay.get(upc) === own) underWay.delete(upc)
    }
  }

  const listedAs = (upc: number) => itemList.value.find(({ item }) => item.upc === upc)

  /**
   * Looks an item up after a scan, or after a change of its quantity. Returns false if that failed, or if an entry was
   * refused. The associate has been told then. `itemUpc` differs from `upc` if that is the barcode of a case.
   */
  async function lookUp(upc: string | number, scan?: number, itemUpc = Number(upc)): Promise<boolean> {
    const listed = listedAs(itemUpc)
    const scannedInd = scan !== undefined
    if (!listed && !scannedInd) return true
    if (listed && (await hasRefusedQuantity([listed]))) return false
    // This lookup also covers a quantity that was typed just before the scan.
    if (listed) raised.delete(listed.item.upc)
    const shown = listed?.item.displayQuantity
    const currentQty = listed ? asTold(listed, listed.item.displayQuantity) : 0
    const changesBefore = changes
    const asked = { sgln, upc, currentQty, scannedInd, sensitivityLevel }
    const call = loggedTogether(SECTION, asked)
    const both = Promise.all([
      call(BackroomToolServices.GetOruItemInfoCheckBinPick, asked),
      BackroomToolBulk.isBulk(call, upc),
    ])
    try {
      // After a change, the associate may be typing into the next row by now, and a wait would cover its field.
      const [found, isBulk] = await (isAsking() || !scannedInd
        ? $oruLoading.quietly(both)
        : $oruLoading.during(both, { holdsScans: false }))
      // A question for a pick would take the next digit, so the item is looked up again later.
      if (listed && !scannedInd && changes !== changesBefore) {
        lookUpLater(listed)
        return true
      }
      const { upc: foundUpc } = found.item
      if (scannedInd && scan <= (lastBeforeGone.get(foundUpc) ?? 0)) return true
      // Only the reply shows that the barcode of a case belongs to an item that is listed, or is just being picked.
      if (foundUpc !== itemUpc && (listedAs(foundUpc) || underWay.has(foundUpc)))
        return await inTurn(foundUpc, () => lookUp(upc, scan, foundUpc))
      noteLookup(asked, found)
      hasStarted.value = true
      const counted = countedItem(found, isBulk)
      if (listed) {
        keepTyped(listed, shown, counted)
        // What the books had when the item was counted shows later whether a colleague has changed it since.
        counted.currentBinQty = listed.currentBinQty ?? found.currentBinQty
      }
      return await place(counted, whenFound, scannedInd)
    } catch (failure) {
      report(failure, () => tellFailure(failure, upc))
      return false
    }
  }

  function lookUpRaised() {
    for (const upc of raised) {
      raised.delete(upc)
      void inTurn(upc, () => lookUp(upc))
    }
  }

  /** If the bin holds more than the store's records say, the sales floor may need some of it. */
  function lookUpLater(counted: CountedItem) {
    const { upc, displayQuantity } = counted.item
    if (asTold(counted, displayQuantity) > Number(counted.currentBinQty)) raised.add(upc)
    else raised.delete(upc)
    putOffLookups()
  }

  /** Makes the lookups wait while the associate types, or is about to, in any row. */
  function putOffLookups() {
    changes++
    window.clearTimeout(timer)
    timer = window.setTimeout(lookUpRaised, SETTLED_MS)
  }

  onScopeDispose(() => window.clearTimeout(timer))

  async function place(counted: CountedItem, act: Act, isScanned = false): Promise<true> {
    const listed = listedAs(counted.item.upc)
    const shown = listed?.item.displayQuantity
    const isHeld = await act(counted)
    if (listed) keepTyped(listed, shown, counted)
    if (!isHeld) lastBeforeGone.set(counted.item.upc, scans)
    const now = isHeld ? [counted] : []
    const row = itemList.value.findIndex(({ item }) => item.upc === counted.item.upc)
    if (row >= 0 && !isScanned) itemList.value.splice(row, 1, ...now)
    else {
      drop(counted)
      itemList.value.unshift(...now)
      lastScanned.value = now[0]
    }
    return true
  }

  function drop({ item: { upc } }: { item: { upc: string | number } }) {
    itemList.value = itemList.value.filter(({ item }) => item.upc !== Number(upc))
  }

  return reactive({
    itemList,
    lastScanned,
    /** Whether an item has been scanned. From then on, leaving asks before it cancels the count. */
    hasStarted,
    /** Whether an item is being looked up or picked, or its quantity has just been changed. */
    isBusy: computed(() => underWay.size + raised.size > 0),

    runSearch(upc: string) {
      const scan = ++scans
      return inTurn(Number(upc), async () => {
        const isLabel = await isLabelOfBin(upc, itemList.value.length ? bin.bin : undefined)
        return !isLabel && lookUp(upc, scan)
      })
    },

    qtyChanged: lookUpLater,
    putOffLookups,

    /**
     * Waits for all lookups and picks, and begins those at once that follow a change of a quantity. Returns false if an
     * item could not be listed, because a count without it would take it out of the bin.
     */
    async areComplete(): Promise<boolean> {
      // A lookup during which the associate typed is repeated.
      while (underWay.size + raised.size) {
        lookUpRaised()
        if (!(await Promise.all(underWay.values())).every(Boolean)) return false
      }
      return true
    },

    actOn: (counted: CountedItem, act: Act) => inTurn(counted.item.upc, () => place(counted, act)),
    drop,

    startOver() {
      raised.clear()
      itemList.value = []
      hasStarted.value = false
    },
  })
}

/** Keeps what the associate typed while the lookup was running; the reply is about the quantity before that. */
function keepTyped(listed: CountedItem, before: ShownQuantity | undefined, counted: CountedItem) {
  const typed = listed.item.displayQuantity
  if (typed === before || listed === counted) return
  counted.item.displayQuantity =
    quantityOf(typed) === undefined ? typed : asShown(counted, asTold(listed, typed))
}

function noteLookup({ currentQty, ...asked }: Asked, { pickableQty, pickedByOruRule }: CheckBinPickItem) {
  const lookupType = asked.scannedInd ? 'scanned' : 'plus'
  note({
    ...asked,
    currentUserInputQty: currentQty,
    amountToBePicked: pickableQty,
    pickedByOruRule,
    lookupType,
  })
}

function tellFailure(failure: unknown, upc: string | number) {
  if (wasCancelled(failure)) return
  $audio.error()
  if (failedWith(failure, 400)) void nofServices.loadNofHOItem(String(upc))
  else $kvBasicPopup.show({ msg: text('errItemDetails') })
}
