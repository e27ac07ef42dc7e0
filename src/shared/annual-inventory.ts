import { appCache } from '@/core/app-cache'

/** What is known of the store's annual inventory, cached as "AnnualInventoryStatus". */
export interface AnnualInventoryState {
  isStoreInAnnualInventory: boolean
  isAnnualInventoryPrecountEnabled?: boolean
  isError?: boolean
  id?: string
  status?: string
}

const STATUS = 'AnnualInventoryStatus'
const AUDIT_ID = 'invAuditId'

export const annualInventory = () => appCache().get<AnnualInventoryState>(STATUS)

/** What a start-up has learnt. When only a token was renewed, a task may be in hand, which stays in its audit. */
export function rememberInventory(state: AnnualInventoryState) {
  appCache().add(STATUS, state)
  if (!appCache().has(AUDIT_ID)) appCache().add(AUDIT_ID, state.id)
}

/** The same on the way into the inventory, where no task is in hand: from then on, requests name this audit. */
export function enterInventory(state: AnnualInventoryState) {
  appCache().remove(AUDIT_ID)
  rememberInventory(state)
}

/** What else is known of it stays. */
export function changeInventory(change: Partial<AnnualInventoryState>) {
  appCache().add(STATUS, { isStoreInAnnualInventory: false, ...annualInventory(), ...change })
}

/** The audit under way. Precounts run while it is "INITIAL", everything is counted while it is "INPROGRESS". */
export function auditUnderWay(
  audits: readonly { id: string; status: string }[],
): AnnualInventoryState | undefined {
  const running = audits.find(({ status }) => status === 'INITIAL' || status === 'INPROGRESS')
  if (!running) return
  return {
    ...running,
    isStoreInAnnualInventory: true,
    isAnnualInventoryPrecountEnabled: running.status === 'INITIAL',
    isError: false,
  }
}
