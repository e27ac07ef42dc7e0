import { AnnualAuditServicesPublic } from '@/back-end/operations/annual-audit'
import type { RecordAuditResult } from '@/back-end/operations/audit'
import { wasCancelled } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { logged, succeeds } from '@/kit/ask-back-end'
import { unlessCancelled } from '@/kit/telling'
import { annualInventory, changeInventory } from '@/shared/annual-inventory'
import { $storeLocationUtil } from '@/shared/store-location'
import { SECTION } from './usage'

/** They may have begun since the app was started. When that can't be had, bins are counted as usual. */
export async function arePrecountsUnderWay(): Promise<boolean> {
  if (annualInventory()?.isAnnualInventoryPrecountEnabled) return true
  let isAnnualInventoryPrecountEnabled = false
  let isError = false
  try {
    const { audit = [] } = await logged(SECTION, AnnualAuditServicesPublic.GetAnnualInventoryStatus, {})
    isAnnualInventoryPrecountEnabled = audit.some(({ status }) => status === 'INITIAL')
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    isError = true
  }
  changeInventory({ isAnnualInventoryPrecountEnabled, isError })
  if (isAnnualInventoryPrecountEnabled) void $storeLocationUtil.getSFBRSGLN()
  return isAnnualInventoryPrecountEnabled
}

/** What the annual inventory's list of places goes on with, cached as "binFinalizeObject". */
export type PrecountBinFinalization = Omit<RecordAuditResult, 'status'>

/** Hands a bin that was counted ahead over to the annual inventory, and prints the label that says so. */
export async function finishPrecount(
  bin: string,
  view: string,
  { status, barCode = '', eventID, locationID, mode }: RecordAuditResult,
) {
  const counted = { barCode, eventID, locationID, mode: mode === 'PRECOUNT' ? 'COUNT' : mode }
  appCache().add('invAuditId', eventID)
  appCache().add('binFinalizeObject', counted satisfies PrecountBinFinalization)
  if (status !== '0') return $kvToastr.error(text('precountFailure'), 3000)
  const printer = appCache().get<string>('printer')
  if (!printer) return $kvToastr.error(text('precountPrintFailed'), 3000)
  const label = { location: bin, printer, barcode: barCode.trim(), view }
  const print = logged(SECTION, AnnualAuditServicesPublic.PrintLabelBackroomBin, label)
  const isPrinted = await succeeds(
    print,
    unlessCancelled(() => $kvToastr.error(text('precountPrintFailed'), 3000)),
  )
  if (isPrinted) $kvToastr.success(text('precountSuccess'), 3000)
}
