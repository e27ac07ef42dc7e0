/*
 * Loads the pending price changes of one tab, works the items scanned on it and remembers an item
 * across a trip to another screen. A scan runs through find and work. Entering the screen resumes
 * a waiting item through goOn, or else loads the list if `isStale` says so.
 */
import { computed } from 'vue'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import type { PendingExceptionList } from '../../services/adapters/pending-exceptions'
import {
  COMPLETED,
  PriceChangesActivitiesBusinessService,
  type ItemExceptionDetails,
} from '../../services/business-services/price-changes-activities.business-service'
import {
  PriceChangesConfigurationService,
  type ActivityTab,
} from '../../services/business-services/price-changes-configuration.business-service'
import { isPrinterSetUp } from '../../services/business-services/price-changes-label.business-service'
import { isForScans, setUpForScans } from '../../services/business-services/retail-groups'
import { tell, tellFailure } from '../../services/telling'
import { requestCount } from './count-item'
import { workItemException } from './work-item'

const places = { preWork: 'price-changes-pre-work-tab', print: 'price-changes-print-tab' } as const
export const tabPlaces = Object.values(places)

type TabScreen = Screen<'price-changes-pre-work-tab' | 'price-changes-print-tab'>

/** One tab of an aisle: what waits in it, and the items that are scanned on it. */
export function useAisleWork(
  screen: TabScreen,
  tab: ActivityTab,
  {
    whenLoaded,
    whenEntered,
  }: {
    whenLoaded?: (list: PendingExceptionList) => void
    /** The list was loaded because the associate came here. */
    whenEntered?: (list: PendingExceptionList) => void
  } = {},
) {
  const { deptNum, aisle, aisleZone: zone } = screen.params
  // True at first, so that the first entry loads the list. An answer clears it; an activation, a
  // requested count or the start of unfinished work sets it again.
  let isStale = true
  /** Scanned, and to be gone on with when its printer is set up or its count is done. */
  let waiting: ItemExceptionDetails | undefined
  /** Leaving the printer setup by any other way than "Next" activates nothing. */
  let isSettled = false

  const pending = useAnswer(screen, {
    ask: () =>
      PriceChangesActivitiesBusinessService.getPendingExceptions({
        ...PriceChangesConfigurationService.queryOf(tab),
        deptNum,
        zone,
        aisle,
        noLocation: !aisle,
      }),
    whenAnswered(list) {
      isStale = false
      whenLoaded?.(list)
    },
    // A failure leaves `isStale` alone, so a list that was due is asked for again on the next
    // entry.
    whenFailed(failure) {
      if (!wasCancelled(failure)) tellFailure('failedToLoadPendingPriceChanges')
    },
    waitsFor: (): string => text(pending.answer ? 'refreshingTab' : 'loadingPendingPriceChanges'),
  })

  screen.on('priceChangesActivated', () => (isStale = true))
  screen.on('scanned', (scanned = '') => void scan(scanned))
  screen.onEntered(() => void enter())

  async function enter() {
    // Taken out before the work goes on, so that one entry resumes the item once.
    const item = waiting
    waiting = undefined
    if (item) return goOn(item)
    if (!isStale) return
    // whenEntered is called here alone; other loads reach only whenLoaded.
    const list = await pending.ask()
    if (list) whenEntered?.(list)
  }

  async function scan(scanned: string) {
    const item = await find(scanned)
    if (!item) return
    // Compared as numbers, so '07' and '7' are the same department.
    if (deptNum && Number(item.acctDeptNbr) !== Number(deptNum))
      return tell('priceChangeInAnotherDepartmentCannotActivate')
    await work(item)
  }

  async function find(upc: string): Promise<ItemExceptionDetails | undefined> {
    try {
      // The throw lands in the catch below, so a scan that is empty or not all digits is told like
      // a failed lookup.
      if (!/^\d+$/.test(upc)) throw new Error('that is no item')
      // Without the `await`, a rejected lookup would get past the catch.
      return await PriceChangesActivitiesBusinessService.getItemExceptionDetails(Number(upc))
    } catch (failure) {
      if (!wasCancelled(failure)) tell('failedToLoadItemInfo', 3000)
    }
  }

  async function work(item: ItemExceptionDetails) {
    const { screenActionCode, retailGroupDescription } = item
    const isToPrint = screenActionCode === 'PRT'
    // Printing needs both a printer and a setup for scans of this retail group. If either is
    // missing, the item waits while the setup opens, and goOn takes it up on return.
    if (isToPrint && !(isPrinterSetUp() && isForScans(retailGroupDescription))) {
      waiting = item
      isSettled = false
      // Must run before this screen is entered again, or goOn will tell that nothing was
      // activated.
      const whenSettled = () => {
        isSettled = true
        setUpForScans(retailGroupDescription)
      }
      return $stateLoader.go('price-changes-printer-setup', { retailGroupDescription, whenSettled })
    }
    // Noted before the work starts, because the work may lead to another screen and the associate
    // may be back before it ends.
    if (!isToPrint && screenActionCode !== COMPLETED) {
      waiting = item
      isStale = true
    }
    await workItemException(item)
    // If the screen is still in front, there is nothing to resume. Otherwise the item is kept for
    // the next entry.
    if (screen.inFront) waiting = undefined
    await refresh()
  }

  async function goOn(item: ItemExceptionDetails) {
    if (item.screenActionCode === 'PRT') {
      if (isSettled) return work(item)
      tell(isPrinterSetUp() ? 'activationCancelled' : 'printerMustBeSetToScanActivateItem', 3000)
    } else {
      // Looked up anew, since its action may have changed meanwhile. The same action as before or
      // a completed item ends here; only a new, open action leads back into work.
      const now = await find(item.upc)
      if (now && ![item.screenActionCode, COMPLETED].includes(now.screenActionCode)) return work(now)
    }
    await refresh()
  }

  async function refresh() {
    // While another screen is in front nothing is loaded, and `isStale` stays set for a later
    // entry.
    if (isStale && screen.inFront) await pending.ask()
  }

  const openTab = (other: ActivityTab) => void $stateLoader.go(places[other], { ...screen.params })

  return {
    pending,
    tabs: computed(() => [
      { name: 'preWork' as const, text: text('preWork'), count: badge(pending.answer?.counts.preWork) },
      {
        name: 'print' as const,
        text: text('print').toUpperCase(),
        count: badge(pending.answer?.counts.print),
      },
    ]),
    openTab,
    /** The tab in front is loaded anew. */
    choose: (chosen: ActivityTab) => (chosen === tab ? void pending.ask() : openTab(chosen)),
    count(item: Parameters<typeof requestCount>[0]) {
      // Set before the request, so that coming back from the count loads the list again.
      isStale = true
      void requestCount(item)
    },
  }
}

/**
 * A missing count and 0 both give undefined, 12 stays 12, and 1000 or more becomes '1000+'.
 */
const badge = (count = 0) => (count >= 1000 ? '1000+' : count || undefined)
