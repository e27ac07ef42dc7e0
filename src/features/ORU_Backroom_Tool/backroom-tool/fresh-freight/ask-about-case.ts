import { failedWith, type ServiceError } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { loggedTogether } from '@/kit/ask-back-end'
import { nofServices } from '@/shared/items/not-on-file'
import { BackroomToolServices } from '../../services/backroomTool.service'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'
import { SECTION } from '../capping-a-bin/usage'

/** Two requests about a case of fresh freight: how to work it, and whether its item is counted in cases. */
export function askAboutCase(barCode: string) {
  // "20270101131408.1230"
  const now = `${new Date().toISOString().replace(/[-:TZ]/g, '')}0`
  const transactionID = text('processNewFreightText') + now
  const asked = { transactionID, barCode, applicationName: 'BR_FRESH' } as const
  const call = loggedTogether(SECTION, asked)
  return {
    freight: () => call(BackroomToolServices.ProcessNewFreight, asked),
    isBulk: () => BackroomToolBulk.isBulk(call, barCode),
  }
}

/** An item that is not on file in the store may be on file at the head office. */
export const whyNotProcessed = (notFresh: TextKey) => (failure: unknown) => {
  if (failedWith(failure, 404)) return void nofServices.loadNofHOItem((failure as ServiceError).errorDesc!)
  if (failedWith(failure, 405)) return $kvToastr.error(text(notFresh), 2000)
  return 'errItemDetails'
}
