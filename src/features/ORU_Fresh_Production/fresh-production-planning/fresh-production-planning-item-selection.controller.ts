/*
 * Runs the shared item list with the planning flow, so that a tapped item opens the planning
 * screen.
 */
import type { Screen } from '@/core/screens/screen'
import { FreshProductionItemSelectionController } from '../fresh-production-selection/fresh-production-item-selection.controller'
import { planning } from '../planned/flows'

export const FreshProductionPlanningItemSelectionController = (
  screen: Screen<'fresh-production-planning-item-selection'>,
) => FreshProductionItemSelectionController(screen, planning)
