/*
 * Runs the shared item screen with the planning flow, which adds the printer setup and words the
 * label request differently.
 */
import type { Screen } from '@/core/screens/screen'
import { FreshProductionItemProductionController } from '../fresh-production-production/fresh-production-item-production.controller'
import { planning } from '../planned/flows'

export const FreshProductionPlanningItemProductionController = (
  screen: Screen<'fresh-production-planning-item-production'>,
) => FreshProductionItemProductionController(screen, planning)
