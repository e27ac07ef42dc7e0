import {
  AnnualAuditServicesPublic,
  auditId,
  takeAuditId,
  type Audit,
} from '@/back-end/operations/annual-audit'
import { wasCancelled, wasRefused } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { hasFeature } from '@/core/app-config'
import { user } from '@/core/user'
import { logged } from '@/kit/ask-back-end'
import { $storeLocationUtil } from './store-location'

/** The state of the store's annual inventory. The cache holds it as "AnnualInventoryStatus". */
export interface AnnualInventoryState {
  isStoreInAnnualInventory: boolean
  isAnnualInventoryPrecountEnabled?: boolean
  /** True if the state could not be read. The store then counts as not in an inventory, until it is read again. */
  isError?: boolean
  id?: string
  status?: string
}

const STATUS = 'AnnualInventoryStatus'

/** What the app has last heard of the annual inventory. Undefined if it has heard nothing yet. */
export const annualInventory = () => appCache().get<AnnualInventoryState>(STATUS)

const askForAudits = () => AnnualAuditServicesPublic.GetAnnualInventoryStatus({ user: user.getUser() })

/** Reads the state, and in the background the store's location numbers, which the tasks of an inventory need. */
export async function findInventory(asked = askForAudits()): Promise<AnnualInventoryState> {
  const state = auditUnderWay(await asked)
  if (state) void $storeLocationUtil.getSFBRSGLN()
  return state ?? noAudit
}

export const noAudit: AnnualInventoryState = { isStoreInAnnualInventory: false, isError: false }

/**
 * Stores the state that the app reads at its start. It may also be read when only a token is renewed, so an audit id
 * that a running task uses stays as it is.
 */
export function rememberInventory(state: AnnualInventoryState) {
  appCache().add(STATUS, state)
  if (auditId() === undefined) takeAuditId(state.id)
}

/** Stores the state when the associate enters the inventory. No task is running, so the audit id may change. */
export function enterInventory(state: AnnualInventoryState) {
  takeAuditId(undefined)
  rememberInventory(state)
}

/** Whether bins are counted ahead of the inventory, as far as the app knows. */
export const arePrecountsKnown = () => !!annualInventory()?.isAnnualInventoryPrecountEnabled

/**
 * Whether bins are counted ahead of the inventory at this moment. That may have begun or ended since the associate
 * signed in, so every change that depends on it asks again. If the back end refuses, the last known state holds.
 */
export async function arePrecountsUnderWay(appSection: string): Promise<boolean> {
  const { GetAnnualInventoryStatus } = AnnualAuditServicesPublic
  try {
    const state = await findInventory(logged(appSection, GetAnnualInventoryStatus, {}))
    // Capping asks in every store, but only some have the annual inventory in their menu.
    const isStoreInAnnualInventory = state.isStoreInAnnualInventory && hasFeature('@UA-INV-AUD')
    rememberInventory({ ...state, isStoreInAnnualInventory })
  } catch (failure) {
    if (wasCancelled(failure) || !wasRefused(failure)) throw failure
  }
  return arePrecountsKnown()
}

/**
 * The audit under way, which is the first one in the list if there are several. Bins and places are counted ahead while it
 * is "INITIAL", all others while it is "INPROGRESS".
 */
export function auditUnderWay(audits: readonly Audit[]): AnnualInventoryState | undefined {
  const running = audits.find(({ status }) => status === 'INITIAL' || status === 'INPROGRESS')
  if (!running) return
  return {
    ...running,
    isStoreInAnnualInventory: true,
    isAnnualInventoryPrecountEnabled: running.status === 'INITIAL',
    isError: false,
  }
}
