import { appCache } from '@/ORU_Mobile/core/app-cache'
import { text } from '@/ORU_Mobile/core/text'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import { askYesOrNo } from '@/ORU_Widgets_Components/components/adv-popup/kv-adv-popup'
import type { RowAction } from '@/ORU_Widgets_Components/components/swipe-row/row-action'

/** By its number, without the zeros in front. */
export interface ScannedPallet {
  palletID: string
}

const GATHERED = 'palletUpdatedData'

/** The pallets of a club that wait for a bin, however often their screens are left. */
export const gatheredPallets = () => appCache().get<readonly ScannedPallet[]>(GATHERED) ?? []
export const gather = (pallets: readonly ScannedPallet[]) => appCache().add(GATHERED, pallets)
export const forgetPallets = () => appCache().remove(GATHERED)

export const askAboutPallets = () => askYesOrNo(text('palletsNotBinned'), text('notBinnedText'))

export const palletActions = ({ palletID }: ScannedPallet): RowAction[] => [
  { name: text('modifyText'), onTap: () => void $commonAisleServices.openPallet(palletID) },
  { name: text('print'), onTap: () => $printerSetup.show({ context: 'pallet', id: palletID }) },
]
