import type { TextKey } from '@/core/text'

interface DayView {
  taskType: string
  title: TextKey
  /** When its departments cannot be had. */
  failure: TextKey
  /** When no department has any. These are not listed where there is no text for it, only searched. */
  none?: TextKey
  /** When a department has none: the title, and what is said before the department. */
  noneThere: readonly [title: TextKey, message: TextKey]
  /** Where a task is done. */
  opens?: 'annualAuditScanItem' | 'annualAuditRecountEval' | 'annualAuditNotCounted'
}

const recountDesc: DayView = {
  taskType: 'RECOUNTRELEASE',
  title: 'recountDiscrepancy',
  failure: 'errGetInvCounts',
  none: 'noRecountDescTxt',
  noneThere: ['noRecountDescHeaderTxt', 'noCurrentRecountDescForDept'],
  opens: 'annualAuditRecountEval',
}

/** What is left to do on inventory day, by the view that its screens are opened with. */
const views: Record<string, DayView> = {
  recount: {
    taskType: 'RECOUNT',
    title: 'recountTxt',
    failure: 'errGetInvRecounts',
    none: 'noRecountsText',
    noneThere: ['noRecountsHeaderText', 'noCurrentRecountsForDept'],
    opens: 'annualAuditScanItem',
  },
  itemsMissedToCount: {
    taskType: 'MISSEDITEM',
    title: 'itemsMissedToCount',
    failure: 'errGetInvMiss',
    none: 'noItemsMissedTxt',
    noneThere: ['noItemsMissHeaderTxt', 'noItemsMissedForDept'],
    opens: 'annualAuditNotCounted',
  },
  recountDesc,
  count: {
    taskType: 'COUNT',
    title: 'annualInventoryTxt',
    failure: 'errGetInvCounts',
    noneThere: ['noCountsHeaderTxt', 'noCurrentCountsForDept'],
  },
  audit: {
    taskType: 'AUDIT',
    title: 'annualInventoryTxt',
    failure: 'errGetInvCounts',
    noneThere: ['noAuditHeaderText', 'noCurrentAuditsForDept'],
  },
}

export const dayView = (view: string) => views[view] ?? recountDesc
