/*
 * Runs the shared department selection with the planning flow, which decides the title and the
 * screens that the categories open.
 */
import type { Screen } from '@/core/screens/screen'
import { FreshProductionDepartmentSelectionController } from '../fresh-production-selection/fresh-production-department-selection.controller'
import { planning } from '../planned/flows'

export const FreshProductionPlanningDepartmentSelectionController = (
  screen: Screen<'fresh-production-planning-department-selection'>,
) => FreshProductionDepartmentSelectionController(screen, planning)
