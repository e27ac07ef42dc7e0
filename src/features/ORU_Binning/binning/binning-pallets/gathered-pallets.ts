import { appCache } from '@/core/app-cache'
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

/** The pallets of a club that still need a bin. The list is kept when the associate leaves its screens. */
export const gatheredPallets = () => appCache().get<readonly ScannedPallet[]>(GATHERED) ?? []
export const gather = (pallets: readonly ScannedPallet[]) => appCache().add(GATHERED, pallets)
export const forgetPallets = () => appCache().remove(GATHERED)

export const askAboutPallets = () => askYesOrNo(text('palletsNotBinned'), text('notBinnedText'))

export const palletActions = ({ palletID }: ScannedPallet): RowAction[] => [
  { name: text('modifyText'), onTap: () => void $commonAisleServices.openPallet(palletID) },
  { name: text('print'), onTap: () => $printerSetup.show({ context: 'pallet', id: palletID }) },
]
