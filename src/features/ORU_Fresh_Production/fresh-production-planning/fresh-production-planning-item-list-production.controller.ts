/*
 * Runs the shared breakout screen with the planning flow. Loading, checking and recording stay the
 * same as in production.
 */
import type { Screen } from '@/core/screens/screen'
import { FreshProductionItemListProductionController } from '../fresh-production-production/fresh-production-item-list-production.controller'
import { planning } from '../planned/flows'

export const FreshProductionPlanningItemListProductionController = (
  screen: Screen<'fresh-production-planning-item-list-production'>,
) => FreshProductionItemListProductionController(screen, planning)
