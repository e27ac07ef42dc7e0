import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { seenAt, tellUnclear } from '@/kit/changes'
import type { Activation } from '../../services/business-services/price-changes-activities.business-service'
import { tellFailure } from '../../services/telling'

/** After some activations nothing more may be activated. */
export const stops = ({ end, isGivenUp }: Activation) => isGivenUp || !['active', 'refused'].includes(end)

export function tellWhyStopped({ end }: Activation, { description }: { description: string }) {
  // What is active by now is listed there, with its label.
  if (end === 'unclear') tellUnclear(seenAt(description, text('reprintLabels')))
  else if (end === 'unprinted') $kvToastr.error(text('printerSignalLost', { '^^^': description }), 8000)
  else
    tellFailure(end === 'unlabelled' ? 'complianceLabelChangesFoundCannotUseNoLabel' : 'activationCancelled')
}
