import { failedWith, wasCancelled } from '@/back-end/service-error'
import { text, type TextKey } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import { refusalOf } from '../../../common/audit-refusal'
import { loggedInAudit } from '../../../common/logged-in-audit'
import { openAuditScreen } from '../../../common/render-time'
import type { AuditTask, PrecountQuantity } from '../../../services/adapters/audit-task'
import { AnnualAuditServices } from '../../../services/annualAudit.service'

/** A precount's label, and what was counted under it: one item at least. */
export interface PrecountLabel {
  barcode: string
  quantities: readonly PrecountQuantity[]
  /** The precount as a list showed it. Missing if the associate scanned the label. */
  task?: Partial<AuditTask>
}

export const countedUnder = (barcodeId: string) =>
  loggedInAudit(AnnualAuditServices.GetInventoryPrep, { barcodeId })

/** Opens the screen with the items of a precount's label. If they can't be loaded, a message says why. */
export async function openPrecount(barcode: string, task?: Partial<AuditTask>) {
  const quantities = await answerTo(countedUnder(barcode), explainMissing)
  if (!quantities) return
  if (!quantities.length) return tellNoData()
  void openAuditScreen('annualAuditPrepStatus', { view: 'prep', label: { barcode, quantities, task } })
}

export const tellNoData = () => tell('noData', 'unableToFindData')

const refusals: Record<string, [title: TextKey, msg: TextKey]> = {
  '001': ['auditNeededTxt', 'auditNeededMsg'],
  '002': ['precountTaskDeleted', 'precountTaskDeletedMsg'],
}

/** Says why the items of a label can't be loaded. The precount may have been deleted, for example. */
export function explainMissing(failure: unknown) {
  if (wasCancelled(failure)) return
  if (failedWith(failure, 400)) return tellNoData()
  const refusal = failedWith(failure, 412) && refusals[refusalOf(failure).code ?? '']
  return refusal ? tell(...refusal) : inPopup('errUnableToGetPrecount')(failure)
}

const tell = (title: TextKey, msg: TextKey) => $kvBasicPopup.show({ title: text(title), msg: text(msg) })
