import { appCache } from '@/core/app-cache'
import { on } from '@/core/events'
import { text } from '@/core/text'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import type { RowAction } from '@/kit/lists/row-action'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'

/** `palletID` has no leading zeros. */
export interface ScannedPallet {
  palletID: string
}

const GATHERED = 'palletUpdatedData'
const UNCLEAR = 'palletsInDoubt'

/** The pallets of a club that still need a bin. The list is kept when the associate leaves its screens. */
export const gatheredPallets = () => appCache().get<readonly ScannedPallet[]>(GATHERED) ?? []
export const gather = (pallets: readonly ScannedPallet[]) => appCache().add(GATHERED, pallets)
export function forgetPallets() {
  for (const key of [GATHERED, UNCLEAR]) appCache().remove(key)
}

// The store refuses the whole list if one of its pallets no longer exists.
on('palletsJoined', (joined) =>
  gather(gatheredPallets().filter(({ palletID }) => !joined.includes(palletID))),
)

/** What was sent without a reply: the pallets, and words for them and their bin. */
interface Unclear {
  pallets: readonly ScannedPallet[]
  name: string
}

export const noteUnclear = (sent: Unclear) => appCache().add(UNCLEAR, sent)

function unclearName(pallets: readonly ScannedPallet[]) {
  const sent = appCache().get<Unclear>(UNCLEAR)
  const isSent = ({ palletID }: ScannedPallet) => sent?.pallets.some((one) => one.palletID === palletID)
  return pallets.some(isSent) ? sent!.name : undefined
}

/** Asks whether to bin the pallets before the associate leaves them. They may be in their bin already. */
export function askAboutPallets(pallets: readonly ScannedPallet[]) {
  const unclear = unclearName(pallets)
  return unclear
    ? askYesOrNo(text('binTxt'), text('mayBeRecorded', { '^^^': unclear }) + text('binPallets'))
    : askYesOrNo(text('palletsNotBinned'), text('notBinnedText'))
}

export const palletActions = ({ palletID }: ScannedPallet): RowAction[] => [
  { name: text('modifyText'), onTap: () => void $commonAisleServices.openPallet(palletID) },
  { name: text('print'), onTap: () => $printerSetup.show({ context: 'pallet', id: palletID }) },
]
