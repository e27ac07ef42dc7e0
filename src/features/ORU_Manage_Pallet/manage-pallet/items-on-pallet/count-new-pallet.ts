import type { WrapperOptions } from '@/back-end/operation'
import { PalletCountServicesPublic } from '@/back-end/operations/pallet-count'
import { wasRefused } from '@/back-end/service-error'
import { text } from '@/core/text'
import type { PalletPlace } from '@/shared/pallets/pallet-steps'
import { messageHandler } from './message-handler'
import type { PalletItemRow } from './pallet-item'

interface NewPallet extends WrapperOptions {
  palletId: number
  items: readonly PalletItemRow[]
  expDate?: Date
  location: PalletPlace
}

/** A pallet that was made from what stands on it is counted with that. */
export async function startAndFinishAudit({ user, palletId, items, expDate, location }: NewPallet) {
  const { ALValidPalToBeAudited, beginPalletAudit, finalizePalletAudit, cancelPalletAudit } =
    PalletCountServicesPublic
  const messages = messageHandler()
  const options = { user }
  const { locationId, deptNbrs } = location
  try {
    await ALValidPalToBeAudited({ ...options, palletId, locationId, deptNbrs })
    const { auditStartTime } = await beginPalletAudit({ ...options, palletID: palletId })
    const audit = { ...options, pallet: palletId, auditStartTime }
    try {
      await finalizePalletAudit({ ...audit, items, palletExpDate: expDate })
      messages.addSuccessMsg(text('palletFinalized'))
    } catch (failure) {
      messages.addErrorMsg(whyNotCounted(failure))
      cancelPalletAudit(audit).catch(() => {})
    }
  } catch {
    messages.addErrorMsg(text('errStartAudit'))
  }
  messages.showMessages()
}

/** Without a clear answer the count may have been recorded. */
export const whyNotCounted = (failure: unknown) =>
  text(wasRefused(failure) ? 'errNoPAFinalize' : 'palletCountNotConfirmed')
