import { AnnualAuditServicesPublic } from '@/back-end/operations/annual-audit'
import { AuditServicePublic, type RecordAuditResult } from '@/back-end/operations/audit'
import { wasCancelled } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { markup } from '@/core/markup'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { logged, succeeds } from '@/kit/ask-back-end'
import { $kvModal, type Modal } from '@/kit/dialogs/modal'
import { unlessCancelled } from '@/kit/telling'
import { annualInventory, changeInventory } from '@/shared/annual-inventory'
import type { Precounts } from '@/shared/bins/bin-audit'
import type { BinSelection } from '@/shared/bins/bin-selection'
import { deletePrecount } from '@/shared/bins/precount'
import { $storeLocationUtil } from '@/shared/store-location'
import { SECTION } from './usage'

/** A bin may be capped while the store counts ahead of its annual inventory, or be one of those that it counts. */
export function usePrecounts({ params }: Screen<'backroomToolMain'>, { bin }: BinSelection): Precounts {
  const { sgln = '', inlsgln: locationId, view } = params
  let isStoreInAnnualInv = false
  /** Holds for the whole audit. */
  let isDeleteCompletedPreCount: boolean | undefined
  /** Whether a precount may go. */
  let question: Modal | undefined

  function kindOfCount() {
    const isStoreInAnnualInventory = isStoreInAnnualInv
    if (!isStoreInAnnualInv) return { isStoreInAnnualInventory }
    if (!view) return { mode: 'INVAUDITCAP', isStoreInAnnualInventory } as const
    const mode = view === 'COUNT' ? 'PRECOUNT' : 'AUDIT'
    return { mode, isStoreInAnnualInventory, locationId, eventId: appCache().get('invAuditId') } as const
  }

  /**
   * Answers whether the count goes on without the precount. Asks once more when the associate gave the deletion up: the
   * precount is still there then.
   */
  async function askAboutPrecount(): Promise<boolean> {
    let goesOn = false
    question = $kvModal.start({
      title: text('preCountedBin'),
      content: markup`${text('precountedBinTitle')}<br><br>${text('bkrmPrecountedBinDesc')}`,
      hasTwoButtons: true,
      rightBtnText: text('continueTxt').toUpperCase(),
      rightBtnAction: () => (goesOn = true),
    })
    await question.closed
    if (!goesOn) return false
    const outcome = await deletePrecount(sgln, SECTION)
    if (!outcome) return askAboutPrecount()
    isDeleteCompletedPreCount = outcome.isKept
    return true
  }

  return {
    async prepare() {
      isDeleteCompletedPreCount = undefined
      appCache().remove('binFinalizeObject')
      isStoreInAnnualInv = await $oruLoading.during(arePrecountsUnderWay())
    },
    begin: (auditor) => logged(SECTION, AuditServicePublic.BeginAudit, { sgln, ...kindOfCount() }, auditor),
    goesOn: async ({ error }) => Number(error?.code) !== 401 || askAboutPrecount(),
    stopAsking: () => question?.cleanup(),
    ofAudit: () => ({ isDeleteCompletedPreCount }),
    ofCount: () => ({ isStoreInAnnualInv, ...(view && { isDeleteCompletedPreCount: undefined }) }),
    async finish(recorded) {
      if (view && isStoreInAnnualInv) await finishPrecount(bin, view, recorded)
    },
    tellNotRecorded: view ? unlessCancelled(tellFailed) : undefined,
  }
}

const tellFailed = () => $kvToastr.error(text('precountFailure'), 3000)

/** They may have begun since the app was started. When that can't be had, bins are counted as usual. */
async function arePrecountsUnderWay(): Promise<boolean> {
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
type PrecountBinFinalization = Omit<RecordAuditResult, 'status'>

/** Hands a bin that was counted ahead over to the annual inventory, and prints the label that says so. */
async function finishPrecount(
  bin: string,
  view: string,
  { status, barCode = '', eventID, locationID, mode }: RecordAuditResult,
) {
  const counted = { barCode, eventID, locationID, mode: mode === 'PRECOUNT' ? 'COUNT' : mode }
  appCache().add('invAuditId', eventID)
  appCache().add('binFinalizeObject', counted satisfies PrecountBinFinalization)
  if (status !== '0') return tellFailed()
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
