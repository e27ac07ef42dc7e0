/*
 * Finds the bin to audit, either from a scanned label or from a typed number. Both ways ask the
 * back end through the same find function, but a scan opens the audit of the first match directly,
 * while a typed number opens a list to choose from. The scan listener is registered as soon as
 * useBinToAudit is called.
 */
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { orNone } from '@/back-end/service-error'
import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { patterns } from '@/kit/fields/patterns'
import { inPopup } from '@/kit/telling'
import { binSelectionOf, takeInHand, type BinSelection } from '@/shared/bins/bin-selection'
import { refuseBin, storeBin, typeStoreBin } from '@/shared/bins/find-bins'

export function auditBin(bin: BinSelection) {
  // Comes before the change of screen, which passes on only the sgln; the rest of the selection
  // goes this way.
  takeInHand(bin)
  void $stateLoader.go('auditingMain', { sgln: bin.sgln })
}

/**
 * Scanning a bin label opens the audit of that bin. Returns the header's search button; typing a bin number there
 * leads to a list.
 */
export function useBinToAudit(
  screen: Screen,
  appSection: string,
  named = (_typed: string) => '',
): HeaderAction {
  /** The back end may report "no match" as error 500. */
  const find = (wanted: object) =>
    answerTo(orNone(logged(appSection, BinningServicesPublic.GetBinList, wanted), 500), inPopup('errBinList'))

  screen.on('scanned', async (binBarcode = '') => {
    if (!patterns.validBinScan.test(binBarcode)) return refuseBin('')
    const found = await find({ binBarcode })
    const bin = found?.[0] && binSelectionOf(found[0])
    // An empty list refuses the bin. Without an answer nothing more happens here, as find already
    // has a popup for failures.
    if (bin) auditBin({ ...bin, binBarcode })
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
