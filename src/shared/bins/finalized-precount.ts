import type { RecordAuditResult } from '@/back-end/operations/audit'
import { appCache } from '@/core/app-cache'

const KEY = 'binFinalizeObject'

/** A bin that was counted for the annual inventory, which goes on with it. */
export type FinalizedPrecount = Omit<RecordAuditResult, 'status'>

export const finalizedPrecount = {
  get: () => appCache().get<FinalizedPrecount>(KEY),
  set: (counted: FinalizedPrecount) => appCache().add(KEY, counted),
  forget: () => appCache().remove(KEY),
}
