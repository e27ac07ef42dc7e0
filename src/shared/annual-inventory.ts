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

export const annualInventory = () => appCache().get<AnnualInventoryState>(STATUS)

/** The requests about the inventory name its audit. */
export function rememberInventory(state: AnnualInventoryState) {
  appCache().add(STATUS, state)
  appCache().add('invAuditId', state.id)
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
