import type { TextKey } from '@/core/text'

interface DayView {
  taskType: string
  title: TextKey
  /** The message when the departments can't be loaded. */
  failure: TextKey
  /**
   * The message when no department has such tasks. Views without this text don't list departments: the associate
   * types the department's number.
   */
  none?: TextKey
  /**
   * The title and message when the typed department has no such tasks. The department's number follows the message.
   */
  noneThere: readonly [title: TextKey, message: TextKey]
  /** The screen on which the associate does a task. */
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

/** The tasks of inventory day, by the `view` parameter of their screens. */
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
