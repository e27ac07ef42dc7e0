import { isHomeStore } from '@/ORU_Mobile/core/app-scope'
import { answerTo, logged } from '@/ORU_Mobile/core/ask-back-end'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import { refuseBin, tellNoBins } from '@/ORU_Widgets_Components/components/bins/find-bins'
import { binSelectionOf, type BinSelection } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'

/** The bins of a store that carry this label; mostly one. Nothing when the associate was told why there is no answer. */
export async function scannedBins(label: string, appSection: string): Promise<BinSelection[] | undefined> {
  if (isHomeStore() && !$keypressValidation.validBinScan().test(label)) return void refuseBin(label)
  const found = await answerTo(
    logged(appSection, BinningServicesPublic.GetBinList, { binBarcode: label }),
    () => tellNoBins(),
  )
  return found?.flatMap((entry) => binSelectionOf(entry) ?? [])
}
