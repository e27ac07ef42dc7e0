/*
 * Shows a department's items on two cards, not counted and partly counted, and opens the right
 * screen for an item that was tapped, searched or scanned. All three ways lead to itemSelected,
 * which counts a listed item and looks up any other. The list is loaded anew each time the screen
 * is entered.
 */
import { computed, ref } from 'vue'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { countItem } from './department-counts/count-item'
import { useDepartmentCounts } from './department-counts/department-counts'
import { findScannedItem, searchItem } from './item-on-screen/find-item'

/** A department's items in stores that count without bins: those without a count, and those with one. */
export function ActivitiesDeptItemListController(screen: Screen<'activities-dept-item-list'>) {
  const { items, hasFailed, notStarted, started, loadItems } = useDepartmentCounts(screen.params.dept)
  /** The titles of the cards that the associate has closed. */
  const closed = ref<string[]>([])
  // Only closed cards are remembered. An empty card is shut without being in that list, so it
  // opens by itself as soon as it gets an item.
  const cards = computed(() =>
    [
      { title: 'notCountedText', items: notStarted.value },
      { title: 'partialCountedText', items: started.value },
    ].map((card) => ({ ...card, isOpen: card.items.length > 0 && !closed.value.includes(card.title) })),
  )

  screen.header(() => ({
    title: text('counts'),
    actions: [{ label: text('searchText'), icon: 'search', onTap: () => searchItem(itemSelected) }],
  }))
  screen.on('scanned', (scanned) => findScannedItem(scanned, 'Counts', itemSelected))
  screen.onEntered(load)

  async function load() {
    await $oruLoading.during(loadItems('errSalesFlrList'))
    // After each load the cards are open again, whatever was closed before.
    closed.value = []
  }

  // The code may be a UPC or an item number, with or without leading zeros: "0614" is compared as
  // 614. The comparison is strict, so itemInfo.upc has to be a number already, while the item
  // number is converted.
  function itemSelected(upc: string | number) {
    const isListed = items.value?.some(({ itemInfo }) =>
      [itemInfo.upc, Number(itemInfo.itemNbr)].includes(Number(upc)),
    )
    void (isListed ? countItem({ upc }) : $stateLoader.go('item-lookup', { upc }))
  }

  function toggle(title: string) {
    // If the filter removed something, the card was closed and now opens; otherwise its title is
    // added. With ["a"] closed, toggling "a" gives [] and toggling "b" gives ["a", "b"].
    const others = closed.value.filter((one) => one !== title)
    closed.value = others.length < closed.value.length ? others : [...others, title]
  }

  return { items, hasFailed, cards, load, itemSelected, toggle }
}
