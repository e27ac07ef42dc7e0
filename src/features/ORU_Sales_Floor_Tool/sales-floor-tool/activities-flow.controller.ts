/*
 * Leads an associate through the counts of a department, tab by tab. On entry it loads the items
 * and moves on from a tab that has nothing left to do; show then serves the tab changes, reloading
 * the items and fetching bins only when it has none. The open tab also decides what a scan, a
 * search or a failure is about: bins in the backroom, items elsewhere. An undefined answer means
 * "not known" rather than "empty", so no tab is skipped because of a failed request.
 */
import { computed, ref } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { tellOnce } from '@/kit/telling'
import type { BinSelection } from '@/shared/bins/bin-selection'
import { refuseBin, typeBin } from '@/shared/bins/find-bins'
import { upcOf } from '@/shared/items/typed-number'
import { isStillTrue } from '@/kit/still-true'
import { ActivityServices } from '../services/activity.service'
import type { ItemCountDetails } from '../services/adapters/activity-adapter.service'
import { findScannedBin, isBinLabel, workBin } from './department-counts/bin-work'
import { keepCountsList } from './department-counts/counts-list'
import { useDepartmentCounts } from './department-counts/department-counts'
import { openCount } from './department-counts/open-count'
import { openScannedItem } from './department-counts/open-scanned-item'
import { recountsOf } from './department-counts/recounts'
import { endRound } from './department-counts/round-so-far'

export type CountTab = 'salesFloor' | 'backroom' | 'summary'

/** The counts of one department: on its sales floor, in its backroom, and what is left to do. */
export function ActivityFlowController(screen: Screen<'activities' | 'multi-sku-counts'>) {
  const { dept = 'all' } = screen.params
  /** This variant lists all items by their progress, and has no summary. */
  const isMultiItem = screen.state === 'multi-sku-counts'

  const tabs: CountTab[] = ['salesFloor', 'backroom', ...(isMultiItem ? [] : ['summary' as const])]
  const tab = ref<CountTab>('salesFloor')
  const counts = useDepartmentCounts(screen, dept, {
    whenAnswered: (items) => isMultiItem && keepCountsList(items),
    // A function, because the message depends on the tab that is open when it is needed.
    whyFailed: () => (tab.value === 'salesFloor' ? 'errSalesFlrList' : 'errSumItems'),
  })
  const { items } = counts
  const bins = useAnswer(screen, {
    ask: () => logged('Counts', ActivityServices.GetActivityBinList, { deptNbr: dept }),
    whyFailed: 'errBinList',
  })
  // In the multi-item variant counted items stay listed, so its sales floor tab is skipped only if
  // the department has no items at all.
  const onSalesFloor = isMultiItem ? computed(() => items.answer ?? []) : counts.toCountOnSalesFloor

  screen.header(() => {
    const search = { label: text('searchText'), icon: 'search', onTap: showSearch }
    return {
      title: text(isMultiItem ? 'counts' : 'salesFloorToolText'),
      menu: isMultiItem,
      actions: [search],
    }
  })

  screen.onEntered(() => {
    // The search changes no counts, and a bin chosen there is about to open.
    if (screens.justLeft?.state === 'activities-bin-search') return
    // Forgets the bins, because show fetches them only if it has none. Otherwise bins finished on
    // another screen would stay in the list.
    bins.answer = undefined
    void goToWork()
  })

  /** Reloads the list of the current tab, then skips the tabs that have nothing left to do. */
  async function goToWork() {
    // Each step needs a loaded list, so a failed request keeps its tab open. If the items leave
    // nothing to count, the backroom follows; if its bins are [], the summary follows too. The
    // "true" spares a second request for the items just loaded.
    await show(tab.value)
    if (tab.value === 'salesFloor' && items.answer && !onSalesFloor.value.length) await show('backroom', true)
    if (tab.value === 'backroom' && bins.answer && !bins.answer.length && !isMultiItem) tab.value = 'summary'
  }

  async function show(next: CountTab, hasItems = false) {
    tab.value = next
    // An empty list is asked for again, a filled one is kept until something clears it.
    const needsBins = next === 'backroom' && !bins.answer?.length
    await Promise.all([hasItems || items.ask(), needsBins && bins.ask()])
    // Looks at the open tab rather than at "next", since the associate may have switched while the
    // requests ran.
    if (tab.value === 'salesFloor' && onSalesFloor.value.length)
      tellOnce('SalesFloorInstructionsShown', text('salesFlrToolNeedCount'), 7000)
    if (tab.value === 'backroom' && bins.answer?.length)
      tellOnce('BackroomInstructionsShown', text('salesFlrToolNeedAudit'), 7000)
  }

  /** A colleague may have asked for a recount. Nobody could enter it once the department is completed. */
  function isDoneStillDone() {
    // Must be taken before the list is read again, which updates these groups. If items 1 and 2
    // were done and 2 is open afterwards, only 2 is reported; items that were open before are not.
    const done = new Set(counts.done.value.map(({ itemInfo }) => itemInfo.itemNbr))
    return isStillTrue({
      shown: [],
      async read() {
        await counts.readAgain()
        const reopened = counts.notDone.value.filter(({ itemInfo }) => done.has(itemInfo.itemNbr))
        return reopened.map(({ itemInfo }) => itemInfo.description)
      },
      whenNew: (reopened) => reopened.map((name) => `${name}: ${text('notCountedText')}`).join('\n'),
      whenFailed: 'errDeptCountComplete',
    })
  }

  // If a half-done item turns up only in the fresh list, the method starts over to ask about it.
  // It does so at most once, because the second run begins with isPartial true.
  async function complete(): Promise<void> {
    const isPartial = counts.halfDone.value.length > 0
    if (isPartial && !(await askYesOrNo(text('confirmCountComplete'), text('salesFlrDeptPartialCount'))))
      return
    if (!(await isDoneStillDone())) return
    // The list has been read again, and may only now show an item that is partially counted.
    if (!isPartial && counts.halfDone.value.length) return complete()
    await completeCounts()
  }

  async function completeCounts() {
    const change = () => logged('Counts', ActivityServices.CompleteDeptCounts, { deptNbr: dept })
    const lookAgain = () => show(tab.value)
    const words = repeatable(`${text('deptText')} ${dept}`)
    if (!(await succeeds(words, change, 'errDeptCountComplete', { lookAgain }))) return
    endRound()
    if (screen.inFront) await screens.back()
    $kvToastr.success(text('salesFlrToolCountComplete'), 5000)
  }

  // Outside the backroom only pure digits are taken; other labels are ignored there without a
  // message.
  screen.on('scanned', (scanned = '') => {
    if (tab.value === 'backroom') void scanBin(scanned)
    else if (/^\d+$/.test(scanned)) void openItem(scanned, true)
  })
  screen.on('binSelected', openBin)

  async function openItem(upc: string, isScanned = false) {
    if (tab.value === 'summary')
      return void $stateLoader.go('item-lookup', { upc, isTyped: !isScanned || undefined })
    const number = upcOf(upc)
    if (!number) return void $kvToastr.error(text('invalidUPCItemNbr'), 3000)
    // Without the list, the app can't tell that an item has no counts.
    if (items.answer || (await items.ask()))
      void openScannedItem(number, onSalesFloor.value, { screen, dept, isMultiItem, isScanned })
  }

  async function scanBin(scanned: string) {
    if (!isBinLabel(scanned)) return refuseBin(scanned)
    const bin = await findScannedBin(scanned)
    if (bin && screen.inFront) openBin(bin)
  }

  function openBin(bin: BinSelection) {
    void workBin(bin, dept)
  }

  async function showSearch() {
    if (tab.value === 'backroom') {
      const binSearchStr = await typeBin()
      return void (binSearchStr && $stateLoader.go('activities-bin-search', { binSearchStr }))
    }
    const typed = await $kvSearchBar.showSearchBar({
      placeholder: text('enterUpc'),
      inputType: 'text',
      keyPress: $keypressValidation.wholeNumberOnly,
    })
    if (typed) void openItem(typed)
  }

  return {
    ...counts,
    bins,
    failed: computed(() => {
      const { hasFailed, whyFailed, answer } = tab.value === 'backroom' ? bins : items
      // isOld tells that an earlier list is still there to show although the latest request
      // failed.
      return hasFailed ? { whyFailed, askAgain: () => show(tab.value), isOld: !!answer } : undefined
    }),
    tabs,
    tab,
    show: (next: CountTab) => show(next),
    // Steps must stay within the tabs: 1 leads from 'salesFloor' to 'backroom', but nothing lies
    // before the first tab or after the last.
    step: (by: 1 | -1) => show(tabs[tabs.indexOf(tab.value) + by]!),
    complete,
    recounts: (item: ItemCountDetails) =>
      recountsOf(item, isMultiItem ? ['backroom'] : ['salesFloor', 'backroom'], {
        readAgain: counts.readAgain,
        // Dropping the bins makes show fetch them again, now if the backroom is open, or else when
        // it is opened next.
        whenReset() {
          bins.answer = undefined
          void show(tab.value)
        },
      }),
    openItem: ({ itemInfo: { upc, acctDeptNbr }, salesFloor: { isCounted, qty } }: ItemCountDetails) =>
      openCount(
        isMultiItem ? { upc, isItemCounted: isCounted, countedQty: qty, deptNbr: acctDeptNbr } : { upc },
      ),
    openBin,
  }
}
