import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { seenAt, tellUnclear } from '@/kit/changes'
import type { Activation } from '../../services/business-services/price-changes-activities.business-service'
import { tellNews } from '@/kit/still-true'
import { tellFailure } from '../../services/telling'

/** Whether an activation keeps the remaining ones from being tried. */
export const stops = ({ end, isGivenUp }: Activation) =>
  isGivenUp || !['active', 'gone', 'refused'].includes(end)

export function tellWhyStopped({ end }: Activation, { description }: { description: string }) {
  // The reprint list shows what has become active in the meantime.
  if (end === 'unclear') tellUnclear(seenAt(description, text('reprintLabels')))
  else if (end === 'unprinted') $kvToastr.error(text('printerSignalLost', { '^^^': description }), 8000)
  else
    tellFailure(end === 'unlabelled' ? 'complianceLabelChangesFoundCannotUseNoLabel' : 'activationCancelled')
}

/** A colleague has already activated these items. That is no failure, but no label is printed here. */
export const tellGone = (items: readonly { description: string }[]) =>
  tellNews(items.map(({ description }) => `${description}: ${text('noPriceChangeWaitsHere')}`).join('\n'))
