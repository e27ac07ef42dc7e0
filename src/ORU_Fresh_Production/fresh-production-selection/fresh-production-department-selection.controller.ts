/*
 * Offers the fresh production categories and opens the screen that belongs to the chosen one.
 * Bakery and Deli share the item selection and differ by the id they pass, while the breakout has
 * a screen of its own.
 */
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'

/**
 * `openItems` is defined further down, so it may be called only from inside these functions, not
 * while the array is built.
 */
const categories = [
  { description: 'Bakery', open: () => openItems('98') },
  {
    description: 'Bakery Breakout',
    open: () => void $stateLoader.go('fresh-production-item-list-production'),
  },
  { description: 'Deli', open: () => openItems('80') },
]

export function FreshProductionDepartmentSelectionController(screen: Screen) {
  screen.header(() => ({ title: text('freshProduction') }))

  return { categories }
}

const openItems = (freshProductionCategoryId: string) =>
  void $stateLoader.go('fresh-production-item-selection', { freshProductionCategoryId })
