/*
 * Decides which audit tasks the current user may do. `mayDo` first compares the task's phase with
 * the state of the annual inventory and then checks the user's role.
 */
import { hasFlag } from '@/core/app-config'
import { user } from '@/core/user'
import { annualInventory } from '@/shared/annual-inventory'

/** The phase of the inventory in which each task is done, and the associates who may do it. */
const tasks = {
  assignPrecount: ['before', 'managers'],
  precount: ['before', 'all'],
  precountAudit: ['before', 'managers'],
  precountRelease: ['before', 'homeOffice'],
  inventoryPrep: ['before', 'all'],
  recount: ['onTheDay', 'all'],
  itemsMissedToCount: ['onTheDay', 'all'],
  recountDiscrepancy: ['onTheDay', 'homeOffice'],
  inventoryStatus: ['onTheDay', 'all'],
  counterSummary: ['onTheDay', 'homeOffice'],
} as const

export type AuditTaskName = keyof typeof tasks

/**
 * Without an annual inventory this is false, so the tasks of the day itself are the ones on offer.
 */
export const isBeforeInventoryDay = () => annualInventory()?.status === 'INITIAL'

export function mayDo(task: AuditTaskName): boolean {
  const [phase, who] = tasks[task]
  if ((phase === 'before') !== isBeforeInventoryDay()) return false
  const isHomeOffice = ['HO', 'HOMEOFFICE'].includes(user.getUser().domain.toUpperCase())
  // Home office users may also do managers' tasks, but the manager flag doesn't open home office
  // tasks.
  return who === 'all' || isHomeOffice || (who === 'managers' && hasFlag('@UA-INV-AUD-MGR'))
}
