import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { tellUnclear } from '@/kit/changes'
import type { Activation } from '../../services/business-services/price-changes-activities.business-service'
import { tellFailure } from '../../services/telling'

/** After some activations nothing more may be activated. */
export const stops = ({ end, isGivenUp }: Activation) => isGivenUp || !['active', 'refused'].includes(end)

export function tellWhyStopped({ end }: Activation, { description }: { description: string }) {
  if (end === 'unclear') tellUnclear(description)
  else if (end === 'unprinted') $kvToastr.error(text('printerSignalLost', { '^^^': description }), 8000)
  else
    tellFailure(end === 'unlabelled' ? 'complianceLabelChangesFoundCannotUseNoLabel' : 'activationCancelled')
}
