import { callStore, input, type WrapperOptions } from '@/ORU_SOAPClient/operation'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import { BackroomToolAdapter } from './adapters/backroomTool-adapter.service'

interface CheckBinPickOptions extends WrapperOptions {
  /** The bin that is counted. */
  sgln: string
  upc: string | number
  /** How many the screen shows already, in eaches or by weight. */
  currentQty: number
  /** How readily the store picks for its sales floor. */
  sensitivityLevel?: string | number
  /** False when only the quantity was changed. */
  scannedInd: boolean
}

/** What the backroom tool asks of the back end. */
export const BackroomToolServices = {
  /** An item in a bin that is counted, and whether the sales floor needs it. Code 400 says that it is not on file. */
  async GetOruItemInfoCheckBinPick({ user, sgln, upc, ...scan }: CheckBinPickOptions) {
    const departments = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      user,
      path: '/mobility/getOruItemInfoCheckBinPick',
      account: 'inventory',
      service: 'getOruItemInfoCheckBinPick',
      gateway: '/getOruItemInfoCheckBinPick',
      fields: {
        getOruItemInfoCheckBinPick: {
          coreInput: input(user),
          bin: { SGLN: sgln },
          UPC: upc,
          currentUserInputQty: scan.currentQty,
          pickRuleSensitivity: scan.sensitivityLevel,
          itemScannedIndicator: scan.scannedInd,
        },
      },
      reads: 'getOruItemInfoCheckBinPickResponse',
      // What was scanned belongs to the count, whatever screen comes.
      forApp: true,
      adapter: (reply) => BackroomToolAdapter.adaptGetOruItemInfoCheckBinPick(reply, departments),
    })
  },
}
