import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { seenAt, tellUnclear } from '@/kit/changes'
import type { Activation } from '../../services/business-services/price-changes-activities.business-service'
import { tellNews } from '@/kit/still-true'
import { tellFailure } from '../../services/telling'

/** After some activations nothing more may be activated. */
export const stops = ({ end, isGivenUp }: Activation) =>
  isGivenUp || !['active', 'gone', 'refused'].includes(end)

export function tellWhyStopped({ end }: Activation, { description }: { description: string }) {
  // What is active by now is listed there, with its label.
  if (end === 'unclear') tellUnclear(seenAt(description, text('reprintLabels')))
  else if (end === 'unprinted') $kvToastr.error(text('printerSignalLost', { '^^^': description }), 8000)
  else
    tellFailure(end === 'unlabelled' ? 'complianceLabelChangesFoundCannotUseNoLabel' : 'activationCancelled')
}

/** What colleagues have seen to already is no failure, but no label comes for it. */
export const tellGone = (items: readonly { description: string }[]) =>
  tellNews(items.map(({ description }) => `${description}: ${text('noPriceChangeWaitsHere')}`).join('\n'))
