/*
 * Lets the associate open one retail group of an aisle, tick its sections and activate their
 * prices, or activate a single item from its menu. The open group is shared state: it is undefined
 * while the groups themselves are shown, and each loaded list replaces it with its newer copy. A
 * group needs a label, so choosing one without it leads to the printer setup. Both ways of
 * activating end in the same function, which activates, remembers the batch, reloads the list and
 * then chooses a message and perhaps another screen.
 */
import { computed, shallowRef } from 'vue'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { untilHandedOver } from '@/core/user'
import { report } from '@/kit/ask-back-end'
import { searchItem } from '@/kit/search-bar/search-item'
import { typedAsScanned } from '@/shared/items/typed-number'
import type {
  PendingExceptionItem,
  PendingExceptionRetailGroup,
} from '../services/adapters/pending-exceptions'
import { rememberBatch } from '../services/business-services/last-batch'
import { menuAction } from '../services/business-services/price-changes-context-menu.business-service'
import {
  isPrinterSetUp,
  labelFacts,
} from '../services/business-services/price-changes-label.business-service'
import { chooseRetailGroup } from '../services/business-services/retail-groups'
import { tell, tellFailure } from '../services/telling'
import { activateAll } from './working/activate-all'
import { goToCrossReferenceDetails } from './working/count-item'
import { noticeOf } from './working/notice'
import { tabPlaces, useAisleWork } from './working/use-aisle-work'
import { tellGone, tellWhyStopped } from './working/why-stopped'

/** If the list failed to load, the associate needs time to read that message before the next one. */
const AFTER_A_FAILURE = 3000

/** Lists the prices of an aisle that are ready to be activated. Each retail group has its own labels. */
export function PriceChangesPrintTabController(screen: Screen<'price-changes-print-tab'>) {
  const group = shallowRef<PendingExceptionRetailGroup>()
  const { pending, tabs, choose, openTab, count } = useAisleWork(screen, 'print', {
    whenLoaded({ retailGroups }) {
      // Each load brings new objects, so the open group is found again by its id and takes over
      // the ticks of the former one. If the id is missing from the new list, the group closes.
      const next = retailGroups.find(({ id }) => id === group.value?.id)
      if (next) keepTicks(group.value!, next)
      group.value = next
    },
  })
  const hasLabel = () => !!group.value && isPrinterSetUp(group.value.description)
  const sections = computed(() => group.value?.modularSections ?? [])

  // Coming back from the printer setup without a label closes the group, so its sections can't be
  // activated until it is chosen again.
  screen.onEntered(() => {
    if (!hasLabel()) group.value = undefined
  })

  screen.header(() => ({
    title: text('priceChanges'),
    // The first "back" only closes the open group. The next one leaves the aisle, passing both
    // tabs, however often the associate switched between them.
    back: () => (group.value ? (group.value = undefined) : void screens.backPast(tabPlaces)),
    actions: [
      {
        label: text('searchText'),
        icon: 'search',
        // Typed text is broadcast as a scan, so it takes the same path as a scanned item in the
        // list of pending work.
        onTap: () => void searchItem(async (typed) => broadcast('scanned', await typedAsScanned(typed))),
      },
      menuAction(),
    ],
  }))

  function chooseGroup(chosen: PendingExceptionRetailGroup) {
    const { description } = chosen
    // This must come before hasLabel, which reads the open group and not the argument.
    group.value = chosen
    chooseRetailGroup(description)
    if (!hasLabel())
      void $stateLoader.go('price-changes-printer-setup', { retailGroupDescription: description })
  }

  const activateSelected = () => {
    const chosen = sections.value.filter(({ selected }) => selected)
    // Collapsed sections count too, because only the tick matters. Two ticked sections with 3 and
    // 4 items give one run of 7.
    if (chosen.length) return activate(chosen.flatMap(({ items }) => items))
    tellFailure('messageNoModularSectionSelected', 5000)
  }

  async function activate(items: PendingExceptionItem[], isSingle = false) {
    // The id is read before the first await, because a reload can replace or close the group.
    const { id } = group.value!
    // These counts are copied, as the list and its counts can change during the activation and the
    // reload. Without the copy, the notice might compare the new counts with themselves.
    const before = { ...pending.answer!.counts }
    const outcome = await activateAll(items)
    const { activated, gone, stop } = outcome
    // The batch is remembered before the reload, so its labels can be reprinted even if the reload
    // fails or a stop ends this function early.
    rememberBatch(activated)
    // The associate must see the outcome before another one takes over the device.
    const now = (await $oruLoading.quietly(pending.ask()))?.counts
    if (!now && screen.inFront)
      await untilHandedOver(new Promise((resolve) => setTimeout(resolve, AFTER_A_FAILURE)))
    // The group is done if its id is no longer in the list at hand. Having no list at all counts
    // as done too.
    const isGroupDone = !pending.answer?.retailGroups.some((left) => left.id === id)
    if (isGroupDone) group.value = undefined
    if (gone.length) void tellGone(gone)
    // A stop has its own message, so it skips the notice and any change of screen.
    if (stop) return tellWhyStopped(stop.activation, stop.item)
    const notice = noticeOf({ outcome, isSingle, before, now, isGroupDone })
    // If a colleague had already activated a single item, tellGone has said so, and no message
    // about success follows.
    if (notice.isFailure) report(outcome.failure, () => tellFailure(notice.key, notice.duration))
    else if (!isSingle || !gone.length) tell(notice.key, notice.duration)
    // If the associate has followed a link in the meantime, they stay where they are.
    if (!screen.inFront) return
    if (notice.next === 'aisles') void screens.backPast(tabPlaces)
    if (notice.next === 'preWork') openTab('preWork')
  }

  function flipAll(what: 'selected' | 'expanded') {
    // One set flag is enough to clear them all, in line with the texts of the two buttons. With 1
    // of 5 sections ticked, the first tap unticks it, and the next ticks all 5. This is worked out
    // before the loop changes the flags.
    const isNone = !sections.value.some((section) => section[what])
    for (const section of sections.value) section[what] = isNone
  }

  return {
    pending,
    tabs,
    choose,
    group,
    chooseGroup,
    isPrinterSetUp: computed(hasLabel),
    labelFacts: computed(() => labelFacts(group.value?.description ?? '')),
    /** Each row is a section, or one of its items. */
    rows: computed(() =>
      sections.value.flatMap((section) => [
        { section, item: undefined },
        ...(section.expanded ? section.items.map((item) => ({ section, item })) : []),
      ]),
    ),
    selectorText: computed(() =>
      text(sections.value.some(({ selected }) => selected) ? 'deselectAll' : 'selectAll'),
    ),
    expanderText: computed(() =>
      text(sections.value.some(({ expanded }) => expanded) ? 'collapseAll' : 'expandAll'),
    ),
    flipAll,
    activateSelected,
    showCrossReference: goToCrossReferenceDetails,
    menuOf: (item: PendingExceptionItem) => [
      { desc: text('activate'), onTap: () => void activate([item], true) },
      { desc: text('count'), onTap: () => count(item) },
    ],
  }
}

function keepTicks(former: PendingExceptionRetailGroup, next: PendingExceptionRetailGroup) {
  // This changes the sections of the new list in place. A section whose key was not there before
  // starts unticked and collapsed.
  for (const section of next.modularSections) {
    const same = former.modularSections.find(({ key }) => key === section.key)
    section.selected = !!same?.selected
    section.expanded = !!same?.expanded
  }
}
