import type { CountedItem } from '../../../common/counted-items'

/**
 * What the details of a task are opened for: a recount, the discrepancies after it, the audit of a precount;
 * or only to read what was counted at a tag or for a precount.
 */
export type DetailsView = 'recount' | 'recountDesc' | 'audit' | 'inventoryStatus' | 'count'

export const isEditable = (view: DetailsView) => view !== 'inventoryStatus' && view !== 'count'

/** Whoever recounts must not know what the service counted. */
export function firstCount({ first, type }: CountedItem, view: DetailsView): number | undefined {
  const count = wholeNumber(first.inventoryCount)
  if (view === 'audit' || view === 'recountDesc') return count
  return type === 'Mismatch' ? undefined : count || undefined
}

export function secondCount({ second, type }: CountedItem, view: DetailsView): number | undefined {
  const count = wholeNumber(second.inventoryCount)
  return view === 'audit' || type === 'Mismatch' ? count : count || undefined
}

const wholeNumber = (count?: number) => (count === undefined ? undefined : Math.trunc(count))

/** Whether an item's second count can be changed. It is refused to another department, and some have none. */
export function editOf(
  { type, taskType, autoAdded, upcDeptNbr }: CountedItem,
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

/** The sign over a second count: a discrepancy, a recount, or an item that the associate added. */
export function badgeOf({ type, taskType, autoAdded }: CountedItem, view: DetailsView): string | undefined {
  if (type === 'Mismatch' && view === 'recountDesc' && taskType === 'RECOUNTRELEASE') return 'warning'
  if ((type === 'Mismatch' || type === 'Match') && (view === 'recount' || taskType === 'RECOUNT'))
    return 'refresh'
  if (isEditable(view) && autoAdded === 'N' && (!type || type === 'Match')) return 'plus'
}
