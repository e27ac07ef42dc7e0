import { answerTo, logged } from '@/ORU_Mobile/core/ask-back-end'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import { binSelectionOf, takeInHand } from '../../widgets/bin-list/bin-selection'
import { tellNoBins } from './find-bins'

type WantedBin = { binBarcode: string } | { aisle: string; rack: string; slot: string }

/** Leads from a bin that was scanned or typed to the screen where its content is counted. */
export const BinSearchService = {
  /** A label mostly names one bin, which opens at once. Whoever types gets a list, where they scan the label. */
  async runSearch(wanted: WantedBin, pageTitle: string) {
    const search = logged('Binning', BinningServicesPublic.GetBinList, wanted)
    const binList = await answerTo(search, (failure) => {
      if (!wasCancelled(failure)) tellNoBins(failure)
    })
    if (!binList) return
    const NavToState = 'backroomToolMain'
    if (!('binBarcode' in wanted) || binList.length > 1)
      return void $stateLoader.go('binListSearch', { binListObject: { binList }, pageTitle, NavToState })
    const bin = binList[0] && binSelectionOf(binList[0])
    if (!bin) return void tellNoBins({ errorCode: 500 })
    takeInHand({ ...bin, ...wanted })
    void $stateLoader.go(NavToState, { sgln: bin.sgln, sensitivityLevel: 3 })
  },
}
