import { computed, ref } from 'vue'
import { toggled } from '@/core/formats/helpers'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { searchItem } from '@/kit/search-bar/search-item'
import { useDepartmentCounts } from './department-counts/department-counts'
import { openCount } from './department-counts/open-count'
import { findScannedItem } from './item-on-screen/find-item'

/** Lists the items of a department in stores that count without bins. Items with a count have their own card. */
export function ActivitiesDeptItemListController(screen: Screen<'activities-dept-item-list'>) {
  /** The titles of the cards that the associate has closed. */
  const closed = ref<string[]>([])
  const { items, notStarted, started } = useDepartmentCounts(screen, screen.params.dept, {
    whenAnswered: () => (closed.value = []),
    whyFailed: () => 'errSalesFlrList',
  })
  const cards = computed(() =>
    [
      { title: 'notCountedText' as const, items: notStarted.value },
      { title: 'partialCountedText' as const, items: started.value },
    ].map((card) => ({ ...card, isOpen: card.items.length > 0 && !closed.value.includes(card.title) })),
  )

  screen.header(() => ({
    title: text('counts'),
    actions: [
      {
        label: text('searchText'),
        icon: 'search',
        onTap: () => searchItem((typed) => itemSelected(typed, true)),
      },
    ],
  }))
  screen.on('scanned', (scanned) => findScannedItem(scanned, 'Counts', itemSelected))
  screen.onEntered(items.ask)

  async function itemSelected(upc: string | number, isTyped?: boolean) {
    // Without the list, the app can't tell which items must be counted.
    const listed = items.answer ?? (await items.ask())
    if (!listed) return
    const isListed = listed.some(({ itemInfo }) =>
      [itemInfo.upc, Number(itemInfo.itemNbr)].includes(Number(upc)),
    )
    void (isListed ? openCount({ upc }) : $stateLoader.go('item-lookup', { upc, isTyped }))
  }

  function toggle(title: string) {
    closed.value = toggled(closed.value, title)
  }

  return { items, cards, itemSelected, toggle }
}
