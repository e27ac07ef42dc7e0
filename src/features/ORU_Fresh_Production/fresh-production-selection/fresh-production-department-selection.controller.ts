/*
 * Offers the departments of a flow. Bakery and Deli share one item list, which gets the category
 * number as its parameter, while the breakout has a screen of its own. The flow decides which
 * screens these are.
 */
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { production, type Flow } from '../planned/flows'

export function FreshProductionDepartmentSelectionController(screen: Screen, flow: Flow = production) {
  screen.header(() => ({ title: text(flow.title) }))

  const openItems = (freshProductionCategoryId: string) =>
    void $stateLoader.go(flow.items, { freshProductionCategoryId })

  return {
    categories: [
      { description: 'Bakery', open: () => openItems('98') },
      { description: 'Bakery Breakout', open: () => void $stateLoader.go(flow.breakout) },
      { description: 'Deli', open: () => openItems('80') },
    ],
  }
}
