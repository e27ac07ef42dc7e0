import type { ComparedItemInfo } from '../../../common/counted-items'

/**
 * Why the details of a task are open: for a recount, for the discrepancies after a recount, or for the audit of a
 * precount. "inventoryStatus" and "count" only show what was counted at a tag or for a precount.
 */
export type DetailsView = 'recount' | 'recountDesc' | 'audit' | 'inventoryStatus' | 'count'

export const isEditable = (view: DetailsView) => view !== 'inventoryStatus' && view !== 'count'

/**
 * The first count that the associate may see. During a recount, the service's count stays hidden, so that it can't
 * influence them.
 */
export function firstCount({ first, type }: ComparedItemInfo, view: DetailsView): number | undefined {
  const count = wholeNumber(first.inventoryCount)
  if (view === 'audit' || view === 'recountDesc') return count
  return type === 'Mismatch' ? undefined : count || undefined
}

export function secondCount({ second, type }: ComparedItemInfo, view: DetailsView): number | undefined {
  const count = wholeNumber(second.inventoryCount)
  return view === 'audit' || type === 'Mismatch' ? count : count || undefined
}

const wholeNumber = (count?: number) => (count === undefined ? undefined : Math.trunc(count))

/**
 * Whether the associate can change the second count. "refused": the item belongs to another department. "absent":
 * there is no second count to show.
 */
export function editOf(
  { type, taskType, autoAdded, upcDeptNbr }: ComparedItemInfo,
  view: DetailsView,
  department: number | string | null | undefined,
): 'closed' | 'open' | 'refused' | 'absent' {
  if (!isEditable(view)) return 'closed'
  if (type === 'Mismatch') {
    const isReleased = view === 'recountDesc' && taskType === 'RECOUNTRELEASE'
    return view === 'recount' || taskType === 'RECOUNT' || isReleased ? 'open' : 'absent'
  }
  if (view === 'audit') return 'open'
  if (autoAdded === 'N') return upcDeptNbr ? 'open' : 'absent'
  return !upcDeptNbr || upcDeptNbr === Number(department) ? 'open' : 'refused'
}

/** The icon above a second count. It marks a discrepancy, a recount, or an item that the associate added. */
export function badgeOf(
  { type, taskType, autoAdded }: ComparedItemInfo,
  view: DetailsView,
): string | undefined {
  if (type === 'Mismatch' && view === 'recountDesc' && taskType === 'RECOUNTRELEASE') return 'warning'
  if ((type === 'Mismatch' || type === 'Match') && (view === 'recount' || taskType === 'RECOUNT'))
    return 'refresh'
  if (isEditable(view) && autoAdded === 'N' && (!type || type === 'Match')) return 'plus'
}
