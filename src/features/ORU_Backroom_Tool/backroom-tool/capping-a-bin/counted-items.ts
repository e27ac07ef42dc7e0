import { computed, onScopeDispose, reactive, ref, shallowReactive } from 'vue'
import { failedWith, wasCancelled } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { loggedTogether, report } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { tellRefused } from '@/kit/quantity/refused-entry'
import { isLabelOfBin } from '@/shared/bins/find-bins'
import { nofServices } from '@/shared/items/not-on-file'
import type { CheckBinPickItem } from '../../services/adapters/backroomTool-adapter.service'
import { BackroomToolServices } from '../../services/backroomTool.service'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'
import { asShown, asTold, countedItem, type CountedItem } from './counted-item'
import { note, SECTION } from './usage'

/** How long a raised quantity stands before it is looked up. */
const SETTLED_MS = 3000

/** Sees to an item, and tells whether the bin holds any of it then. */
type Act = (counted: CountedItem) => Promise<boolean>

interface ScanRules {
  sgln: string
  sensitivityLevel?: string
  /** The associate is asked something already, and scans on behind it. */
  isAsking: () => boolean
  whenFound: Act
}

interface Asked {
  currentQty: number
  scannedInd: boolean
}

/** What a bin holds, as it is scanned and corrected: each item once, the newest on top. */
export function useCountedItems({ sgln, sensitivityLevel, isAsking, whenFound }: ScanRules) {
  const itemList = ref<CountedItem[]>([])
  const hasStarted = ref(false)
  const underWay = shallowReactive(new Map<number, Promise<void>>())
  const timers = shallowReactive(new Map<number, number>())

  /** One thing after the other happens to an item, so that each scan counts on from the last. */
  async function inTurn(upc: number, act: () => Promise<void>) {
    const former = underWay.get(upc)
    const own = (async () => {
      await former
      await act()
    })()
    underWay.set(upc, own)
    await own
    if (underWay.get(upc) === own) underWay.delete(upc)
  }

  const listedAs = (upc: number) => itemList.value.find(({ item }) => item.upc === upc)

  async function lookUp(upc: string | number, scannedInd: boolean, listed = listedAs(Number(upc))) {
    if (listed && tellRefused(listed.item)) return
    // What was entered just before a scan is looked up with it.
    if (listed) stopTimer(listed.item.upc)
    const shown = listed?.item.displayQuantity
    const currentQty = listed ? asTold(listed, listed.item.displayQuantity) : 0
    const asked = { sgln, upc, currentQty, scannedInd, sensitivityLevel }
    const call = loggedTogether(SECTION, asked)
    const both = Promise.all([
      call(BackroomToolServices.GetOruItemInfoCheckBinPick, asked),
      BackroomToolBulk.isBulk(call, upc),
    ])
    try {
      const [found, isBulk] = await (isAsking()
        ? $oruLoading.quietly(both)
        : $oruLoading.during(both, { holdsScans: false }))
      // A case has a barcode of its own.
      const sameItem = listed ? undefined : listedAs(found.item.upc)
      if (sameItem) return void (await lookUp(upc, scannedInd, sameItem))
      noteLookup(asked, found)
      hasStarted.value = true
      const counted = countedItem(found, isBulk)
      if (listed) keepTyped(listed, shown, counted)
      await place(counted, whenFound)
    } catch (failure) {
      report(failure, () => tellFailure(failure, upc))
    }
  }

  function stopTimer(upc: number) {
    window.clearTimeout(timers.get(upc))
    timers.delete(upc)
  }

  const stopTimers = () => [...timers.keys()].forEach(stopTimer)
  onScopeDispose(stopTimers)

  async function place(counted: CountedItem, act: Act) {
    const listed = listedAs(counted.item.upc)
    const shown = listed?.item.displayQuantity
    const isHeld = await act(counted)
    if (listed) keepTyped(listed, shown, counted)
    drop(counted)
    if (isHeld) itemList.value.unshift(counted)
  }

  function drop({ item: { upc } }: { item: { upc: string | number } }) {
    itemList.value = itemList.value.filter(({ item }) => item.upc !== Number(upc))
  }

  return reactive({
    itemList,
    /** Since then, the associate is asked before the count is given up. */
    hasStarted,
    /** An item is still looked up, waits for its pick, or is being corrected. */
    isBusy: computed(() => underWay.size + timers.size > 0),

    runSearch: (upc: string) =>
      inTurn(Number(upc), async () => {
        if (!(await isLabelOfBin(upc))) await lookUp(upc, true)
      }),

    /** More than the books have in the bin may be needed on the sales floor. */
    qtyChanged(counted: CountedItem, shown: ShownQuantity | undefined) {
      const { upc } = counted.item
      stopTimer(upc)
      if (!(asTold(counted, shown) > Number(counted.currentBinQty))) return
      const lookUpAgain = () => {
        stopTimer(upc)
        void inTurn(upc, () => lookUp(upc, false))
      }
      timers.set(upc, window.setTimeout(lookUpAgain, SETTLED_MS))
    },

    actOn: (counted: CountedItem, act: Act) => inTurn(counted.item.upc, () => place(counted, act)),
    drop,

    startOver() {
      stopTimers()
      itemList.value = []
      hasStarted.value = false
    },
  })
}

/** What the associate has typed since then counts, not the answer to what stood there before. */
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
