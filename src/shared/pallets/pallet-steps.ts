import type { PalletUPCEntry } from '@/back-end/adapters/aisle-location'
import { list } from '@/back-end/adapters/base'
import { withoutZeros, type Id } from '@/back-end/aisle-operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { PalletCountServicesPublic, type PalletAuditItem } from '@/back-end/operations/pallet-count'
import {
  failedWith,
  wasCancelled,
  wasRefused,
  wasUnanswered,
  type ServiceError,
} from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { on } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user, type UserDetails } from '@/core/user'
import { answerTo, succeeds } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup, unlessCancelled } from '@/kit/telling'

/** A pallet as the back end knows it. */
export interface PalletDetails {
  /** Without leading zeros. */
  palletID: string
  /** When it was created. */
  dateData: string
  itemData: PalletUPCEntry[]
  palletExpDate?: string
}

/** The count of a pallet, from its begin until the back end has taken it or given it up. */
export interface PalletAuditStart {
  /** Nobody else can end it. */
  auditor: UserDetails
  pallet: string
  auditStartTime: string
  /** The bin to which the pallet returns. */
  location?: string
  /** It was ended, but the answer was lost. */
  mayBeOver?: boolean
  /** The back end is about to take it or to give it up. */
  isEnding?: boolean
}

/** Where pallets are counted. */
export interface PalletPlace {
  /** Its location number. */
  locationId?: string
  /** Those that the associate counts there; none stands for all. */
  deptNbrs?: string | readonly string[]
  /** The text of its bin. */
  bin?: string
}

const IN_HAND = 'palletBeginAuditObj'

/** By the number of the pallet. */
const inHand = () => appCache().get<Record<string, PalletAuditStart>>(IN_HAND) ?? {}

// Others can count them then. Nobody has to wait for that.
on('associateLeaves', () => {
  for (const audit of Object.values(inHand()))
    if (!audit.isEnding) PalletCountServicesPublic.cancelPalletAudit(asSent(audit)).catch(() => {})
})

/** Opens pallets, and counts what they hold. */
export const palletSteps = {
  /** Answers nothing when the pallet can't be read, and says so unless the associate gave up. */
  getPalletDetails(palletID: Id): Promise<PalletDetails | undefined> {
    const id = withoutZeros(palletID)
    return answerTo(
      readPallet(id),
      unlessCancelled(() => tellMissing(id)),
    )
  },

  /** Shows a pallet, and answers whether that came about. */
  async openPallet(palletID: Id): Promise<boolean> {
    const pallet = await palletSteps.getPalletDetails(palletID)
    return !!pallet && $stateLoader.go('managePallet', { palletId: pallet.palletID, pallet })
  },

  /** Counts a pallet, if it may be counted in this place. */
  async createAudit(palletId: Id, { bin, ...place }: PalletPlace = {}) {
    const isLeft = screens.whetherLeft()
    const check = PalletCountServicesPublic.ALValidPalToBeAudited({
      user: user.getUser(),
      palletId,
      ...place,
    })
    const isValid = await succeeds(check, (failure) => {
      if (failedWith(failure, 404)) return tellMissing(withoutZeros(palletId))
      if (!wasCancelled(failure)) $kvToastr.success(reasonOf(failure), 5000)
    })
    if (isValid && !isLeft()) await palletSteps.startPalletAudit(palletId, bin)
  },

  async startPalletAudit(palletID: Id, bin?: string) {
    const isLeft = screens.whetherLeft()
    const auditor = user.getUser()
    const begin = PalletCountServicesPublic.beginPalletAudit({ user: auditor, palletID })
    const tellFailure = (failure: unknown) => {
      const isHeldElsewhere = failedWith(failure, 400) || failedWith(failure, 402)
      const msg = isHeldElsewhere ? reasonOf(failure) : text('errStartAudit')
      if (!wasCancelled(failure)) void $kvBasicPopup.show({ msg })
    }
    // Given up half-way, it might be open without anybody knowing.
    const begun = await answerTo(begin, tellFailure, { canCancel: false })
    if (!begun) return
    const { auditStartTime } = begun
    const audit: PalletAuditStart = {
      auditor,
      pallet: withoutZeros(palletID),
      auditStartTime,
      location: bin,
    }
    appCache().add(IN_HAND, { ...inHand(), [audit.pallet]: audit })
    // Nobody else could count it as long as this count is open.
    if (isLeft() || !(await palletSteps.openPallet(palletID))) await palletSteps.cancelAudit(audit)
  },

  /** The count of this pallet, if it is open. Others may be, where they could not be given up. */
  auditInHand: (palletID = ''): PalletAuditStart | undefined => inHand()[palletID],

  async finalizePalletAudit(
    audit: PalletAuditStart,
    items: readonly PalletAuditItem[],
    palletExpDate?: Date | null,
  ) {
    await ended(
      audit,
      PalletCountServicesPublic.finalizePalletAudit({ ...asSent(audit), items, palletExpDate }),
    )
  },

  /** Answers whether the pallet is free again. */
  async cancelAudit(audit: PalletAuditStart): Promise<boolean> {
    const cancelled = ended(audit, PalletCountServicesPublic.cancelPalletAudit(asSent(audit)))
    const freed = cancelled.catch((failure) => {
      if (!audit.mayBeOver || wasUnanswered(failure)) throw failure
      // It had been over, so there was nothing to cancel.
      layDown(audit)
    })
    return succeeds(freed, inPopup('errCancelAudit'), { canCancel: false })
  },
}

async function readPallet(palletID: string): Promise<PalletDetails> {
  const options = { user: user.getUser(), palletID, appName: true }
  const { palletCreateDate, UPCs, palletExpDate } = await AisleLocationServicesPublic.GetPalletUPC(options)
  return { palletID, dateData: palletCreateDate, itemData: list<PalletUPCEntry>(UPCs?.UPC), palletExpDate }
}

const tellMissing = (palletID: string) =>
  $kvToastr.success(text('palletWithPalletID') + palletID + text('notFoundMsg'), 5000)

/** What the back end says; an answer that never came, or made no sense, says nothing. */
const reasonOf = (failure: unknown) =>
  (wasRefused(failure) && (failure as ServiceError).errorDesc) || text('errStartAudit')

const asSent = ({ auditor, pallet, auditStartTime }: PalletAuditStart) => ({
  user: auditor,
  pallet,
  auditStartTime,
})

async function ended(audit: PalletAuditStart, end: Promise<unknown>) {
  audit.isEnding = true
  try {
    await end
    layDown(audit)
  } catch (failure) {
    audit.mayBeOver ||= wasUnanswered(failure)
    throw failure
  } finally {
    audit.isEnding = false
  }
}

function layDown({ pallet }: PalletAuditStart) {
  const { [pallet]: _, ...others } = inHand()
  appCache().add(IN_HAND, others)
}

declare module '@/core/events' {
  interface NewsEvents {
    /** A pallet may hold something else now. The record is missing when it was not read since. */
    palletChanged: [palletId: string, pallet?: PalletDetails]
  }
}
