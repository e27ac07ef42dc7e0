import { AnnualAuditServicesPublic, auditId, takeAuditId } from '@/back-end/operations/annual-audit'
import { AuditServicePublic, type RecordAuditResult } from '@/back-end/operations/audit'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import { arePrecountsUnderWay } from '@/shared/annual-inventory'
import type { Precounts } from '@/shared/bins/bin-audit'
import type { BinSelection } from '@/shared/bins/bin-selection'
import { askToDeletePrecount, deletePrecount } from '@/shared/bins/precount'
import { linkedPrinter } from '@/shared/ORU_Printing/printing/printing-labels/printer-settings'
import { SECTION } from './usage'
import { leftFor } from '@/shared/left-for'

/**
 * Adds to a bin's count what the annual inventory needs. Some bins are counted before the inventory (a precount), and
 * capping such a bin may delete its precount.
 */
export function usePrecounts({ params }: Screen<'backroomToolMain'>, { bin }: BinSelection): Precounts {
  const { sgln = '', inlsgln: locationId, view } = params
  let isStoreInAnnualInv = false
  /** The same value is sent for the whole audit. */
  let isDeleteCompletedPreCount: boolean | undefined

  function kindOfCount() {
    const isStoreInAnnualInventory = isStoreInAnnualInv
    if (!isStoreInAnnualInv) return { isStoreInAnnualInventory }
    if (!view) return { mode: 'INVAUDITCAP', isStoreInAnnualInventory } as const
    const mode = view === 'COUNT' ? 'PRECOUNT' : 'AUDIT'
    return { mode, isStoreInAnnualInventory, locationId, eventId: auditId() } as const
  }

  /**
   * Asks whether to delete the precount, and returns whether the audit can go on. If the associate cancels the
   * deletion, the precount still exists, so the question comes again.
   */
  async function askAboutPrecount(): Promise<boolean> {
    if (!(await askToDeletePrecount('bkrmPrecountedBinDesc'))) return false
    const outcome = await deletePrecount(sgln, SECTION)
    if (!outcome) return askAboutPrecount()
    isDeleteCompletedPreCount = outcome.isKept
    return true
  }

  return {
    async prepare() {
      isDeleteCompletedPreCount = undefined
      leftFor.annualInventory.take()
      isStoreInAnnualInv = await $oruLoading.during(arePrecountsUnderWay(SECTION))
    },
    begin: () => logged(SECTION, AuditServicePublic.BeginAudit, { sgln, ...kindOfCount() }),
    goesOn: async ({ error }) => Number(error?.code) !== 401 || askAboutPrecount(),
    ofAudit: () => ({ isDeleteCompletedPreCount }),
    ofCount: () => ({ isStoreInAnnualInv, ...(view && { isDeleteCompletedPreCount: undefined }) }),
    finish: async (recorded) => !view || !isStoreInAnnualInv || finishPrecount(bin, view, recorded),
    tellNotRecorded: view ? tellFailed : undefined,
  }
}

const tellFailed = () => $kvToastr.error(text('precountFailure'), 3000)

/**
 * Hands a precounted bin over to the annual inventory and prints its label. Returns whether the count was accepted.
 */
async function finishPrecount(
  bin: string,
  view: string,
  { status, barCode = '', eventID, locationID, mode }: RecordAuditResult,
): Promise<boolean> {
  if (status !== '0') {
    tellFailed()
    return false
  }
  const counted = { barCode, eventID, locationID, mode: mode === 'PRECOUNT' ? 'COUNT' : mode }
  takeAuditId(eventID)
  leftFor.annualInventory.leave(counted)
  await printPrecountLabel({ location: bin, barcode: barCode.trim(), view })
  return true
}

async function printPrecountLabel(label: { location: string; barcode: string; view: string }) {
  const tellNotPrinted = () => $kvToastr.error(text('precountPrintFailed'), 3000)
  const printer = linkedPrinter()
  if (!printer) return tellNotPrinted()
  const print = () => logged(SECTION, AnnualAuditServicesPublic.PrintLabelBackroomBin, { ...label, printer })
  const words = seenAt(`${text('printLabel')} ${label.location}`, text('printerText'))
  const isPrinted = await succeeds(words, print, tellNotPrinted, { canCancel: false })
  if (isPrinted) $kvToastr.success(text('precountSuccess'), 3000)
}
