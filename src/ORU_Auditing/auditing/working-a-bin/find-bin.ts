import { answerTo, logged } from '@/ORU_Mobile/core/ask-back-end'
import type { HeaderAction, Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { orNone } from '@/ORU_SOAPClient/service-error'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import { refuseBin, storeBin, typeStoreBin } from '@/ORU_Widgets_Components/components/bins/find-bins'
import {
  binSelectionOf,
  takeInHand,
  type BinSelection,
} from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'

export function auditBin(bin: BinSelection) {
  takeInHand(bin)
  void $stateLoader.go('auditingMain', { sgln: bin.sgln })
}

/** A scanned label leads to the audit of its bin, a typed number to a list. Answers what the header offers for that. */
export function useBinToAudit(
  screen: Screen,
  appSection: string,
  named = (_typed: string) => '',
): HeaderAction {
  /** That nothing matches may come as a failure. */
  const find = (wanted: object) =>
    answerTo(orNone(logged(appSection, BinningServicesPublic.GetBinList, wanted), 500), inPopup('errBinList'))

  screen.on('scanned', async (binBarcode = '') => {
    if (!$keypressValidation.validBinScan().test(binBarcode)) return refuseBin('')
    const found = await find({ binBarcode })
    const bin = found?.[0] && binSelectionOf(found[0])
    if (bin) auditBin(bin)
    else if (found) refuseBin('')
  })

  async function showSearch() {
    const typed = await typeStoreBin('tel')
    if (!typed) return
    const binList = await find(storeBin(typed))
    if (binList?.length)
      void $stateLoader.go('binListSearch', {
        binListObject: { binList },
        pageTitle: text('auditTxt'),
        NavToState: 'auditingMain',
      })
    else if (binList) refuseBin(named(typed))
  }

  return { label: text('searchText'), icon: 'search', onTap: showSearch }
}
