import { failedWith, wasCancelled } from '@/back-end/service-error'
import type { TextKey } from '@/core/text'
import { labelIsRequired } from '../../services/business-services/price-changes-activities.business-service'
import { NOT_PRINTED } from '../../services/web-services/price-changes-activities.web-service'

/** After some failures nothing more may be activated. The reason is told. */
export function whyStopped(failure: unknown): TextKey | undefined {
  if (wasCancelled(failure)) return 'activationCancelled'
  if (failure === labelIsRequired) return 'complianceLabelChangesFoundCannotUseNoLabel'
  if (failedWith(failure, NOT_PRINTED)) return 'printerSignalLost'
}
