import { wasCancelled } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, textOrWords, type TextKey } from '@/core/text'
import { report } from '@/kit/ask-back-end'
import { upcOf } from '@/shared/items/typed-number'
import { takeOut, type PendingExceptionList } from '../../services/adapters/pending-exceptions'
import {
  COMPLETED,
  PriceChangesActivitiesBusinessService,
  type ItemExceptionDetails,
  type NothingToDo,
} from '../../services/business-services/price-changes-activities.business-service'
import { isPrinterSetUp } from '../../services/business-services/price-changes-label.business-service'
import { tellFailure } from '../../services/telling'
import { useWorkList } from '../../services/use-work-list'
import type { PendingExceptionsQuery } from '../../services/web-services/price-changes-activities.web-service'
import { requestCount } from './count-item'
import { workItemException } from './work-item'

interface Work {
  query: PendingExceptionsQuery
  /** The kinds of work to look up for a scanned item. By default, all kinds. */
  workTypes?: string[]
  /** Whether the list may be worked now. A screen may need a printer, for example. */
  mayEnter?: () => boolean
  whenLoaded?: (list: PendingExceptionList) => void
  /** Called when the list was loaded because the associate entered the screen. */
  whenEntered?: (list: PendingExceptionList) => void
  /** Called if nothing is left to do for a scanned item. */
  whenCompleted?: (item: ItemExceptionDetails) => unknown
}

/** A list of pending work. Scanning an item works it at once. */
export function usePendingWork(screen: Screen, { query, workTypes, mayEnter, ...when }: Work) {
  const { deptNum } = query
  let isStale = true
  /** The scanned item to continue with after its printer setup or its count. */
  let waiting: ItemExceptionDetails | undefined
  /** Whether the associate left the printer setup by "Next". Otherwise nothing is activated. */
  let isSettled = false

  const pending = useWorkList(screen, 'failedToLoadPendingPriceChanges', {
    ask: () => PriceChangesActivitiesBusinessService.getPendingExceptions(query),
    whenAnswered(list) {
      isStale = false
      when.whenLoaded?.(list)
    },
    waitsFor: (): string => text(pending.answer ? 'refreshingTab' : 'loadingPendingPriceChanges'),
  })

  screen.on('priceChangesWorked', (active) => {
    isStale = true
    if (active && pending.answer) takeOut(pending.answer, active)
  })
  screen.on('scanned', (scanned = '') => void scan(scanned))
  screen.onEntered(() => void enter())

  async function enter() {
    const item = waiting
    if (mayEnter && !mayEnter()) return
    waiting = undefined
    if (item) return goOn(item)
    if (!isStale) return
    const list = await pending.ask()
    if (list) when.whenEntered?.(list)
  }

  async function scan(scanned: string) {
    const item = await find(scanned, 'failedToLoadItemInfo', workTypes)
    if (!item) return
    if (deptNum && Number(item.acctDeptNbr) !== Number(deptNum))
      return tellFailure('priceChangeInAnotherDepartmentCannotActivate')
    await work(item)
  }

  async function find(
    scanned: string,
    whenFailed: TextKey,
    workTypes?: string[],
  ): Promise<ItemExceptionDetails | undefined> {
    try {
      const upc = upcOf(scanned)
      if (!upc) throw new Error('that is no item')
      return await PriceChangesActivitiesBusinessService.getItemExceptionDetails(upc, workTypes)
    } catch (failure) {
      if (!wasCancelled(failure)) report(failure, () => tellWhyNot(failure as NothingToDo, whenFailed))
    }
  }

  async function work(item: ItemExceptionDetails) {
    const { screenActionCode, retailGroupDescription } = item
    if (screenActionCode === COMPLETED && when.whenCompleted) return when.whenCompleted(item)
    const isToPrint = screenActionCode === 'PRT'
    if (isToPrint && !isPrinterSetUp(retailGroupDescription)) {
      waiting = item
      isSettled = false
      const whenSettled = () => (isSettled = true)
      return $stateLoader.go('price-changes-printer-setup', { retailGroupDescription, whenSettled })
    }
    if (!isToPrint && screenActionCode !== COMPLETED) {
      waiting = item
      broadcast('priceChangesWorked')
    }
    await workItemException(item)
    if (screen.inFront) waiting = undefined
    await refresh()
  }

  async function goOn(item: ItemExceptionDetails) {
    if (item.screenActionCode === 'PRT') {
      if (isSettled) return work(item)
      tellFailure(
        isPrinterSetUp(item.retailGroupDescription)
          ? 'activationCancelled'
          : 'printerMustBeSetToScanActivateItem',
        3000,
      )
    } else {
      const now = await find(item.upc, 'failedToGetItemsPriceChangeStatus')
      if (now && ![item.screenActionCode, COMPLETED].includes(now.screenActionCode)) return work(now)
    }
    await refresh()
  }

  async function refresh() {
    if (isStale && screen.inFront) await pending.ask()
  }

  return {
    pending,
    /** Works an item as if it had been scanned. */
    scan,
    count(item: Parameters<typeof requestCount>[0]) {
      broadcast('priceChangesWorked')
      void requestCount(item)
    },
  }
}

function tellWhyNot({ whyNothing }: NothingToDo, whenFailed: TextKey) {
  if (whyNothing) $kvToastr.info(textOrWords(whyNothing), 3000)
  else tellFailure(whenFailed, 3000)
}

declare module '@/core/events' {
  interface NewsEvents {
    /**
     * Price changes were counted or activated, so the lists of pending ones are out of date. A price change that is
     * known to be active is handed over, and the lists drop it at once.
     */
    priceChangesWorked: [active?: { itemNumber: string; workType: string; priceChangeId: string }]
  }
}
