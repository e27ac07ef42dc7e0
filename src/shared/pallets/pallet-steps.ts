import type { PalletUPCEntry } from '@/back-end/adapters/aisle-location'
import { list } from '@/back-end/adapters/base'
import { withoutZeros, type Id } from '@/back-end/aisle-operation'
import { heldAudits } from '@/back-end/held-audits'
import type { WrapperOptions } from '@/back-end/operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { PalletCountServicesPublic, type PalletAuditItem } from '@/back-end/operations/pallet-count'
import {
  failedWith,
  hasNamedError,
  wasCancelled,
  wasRefused,
  type ServiceError,
} from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { on } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'

/** A pallet with its items. */
export interface PalletDetails {
  /** Without leading zeros. */
  palletID: string
  /** The date on which the pallet was created. */
  dateData: string
  itemData: PalletUPCEntry[]
  palletExpDate?: string
}

/** The count of a pallet, which the back end locks for other associates until the count is recorded or cancelled. */
export interface PalletAuditStart {
  pallet: string
  /** Undefined while nobody knows whether the audit is still open. Beginning it again tells. */
  auditStartTime?: string
  /** The bin that the pallet returns to. */
  location?: string
  isOver?: boolean
  /** A colleague has begun to count the pallet since. */
  isTakenOver?: boolean
  /** The request that ends the audit. It may fail. */
  ending?: Promise<unknown>
}

/** The place where a pallet is counted. */
export interface PalletPlace {
  /** The place's location number. */
  locationId?: string
  /** The departments that the associate counts there. Without any, all are counted. */
  deptNbrs?: string | readonly string[]
  /** The name of the bin. */
  bin?: string
}

const IN_HAND = 'palletBeginAuditObj'

/** The open counts, by pallet number. */
const inHand = () => appCache().get<Record<string, PalletAuditStart>>(IN_HAND) ?? {}

on('associateLeaves', () => Object.values(inHand()).forEach(palletSteps.giveBack))

/** Steps that open pallets and count their content. */
export const palletSteps = {
  /** Resolves to undefined if there is no such pallet. */
  async readPallet(palletID: string): Promise<PalletDetails | undefined> {
    const options = { user: user.getUser(), palletID, appName: true }
    try {
      const { palletCreateDate, UPCs, palletExpDate } =
        await AisleLocationServicesPublic.GetPalletUPC(options)
      return {
        palletID,
        dateData: palletCreateDate,
        itemData: list<PalletUPCEntry>(UPCs?.UPC),
        palletExpDate,
      }
    } catch (failure) {
      if (!hasNamedError(failure)) throw failure
    }
  },

  /** Like `readPallet`, but tells the associate if there is no such pallet. */
  async findPallet(palletID: string) {
    const pallet = await palletSteps.readPallet(palletID)
    if (!pallet) tellMissing(palletID)
    return pallet
  },

  /** Like `findPallet`, but also tells the associate if the pallet can't be read. Resolves to undefined then. */
  getPalletDetails: (palletID: Id): Promise<PalletDetails | undefined> =>
    answerTo(palletSteps.findPallet(withoutZeros(palletID)), 'itemsInpalletNotFound'),

  /** Opens the screen of a pallet. Resolves to false if that was not possible. */
  async openPallet(palletID: Id): Promise<boolean> {
    const pallet = await palletSteps.getPalletDetails(palletID)
    return !!pallet && $stateLoader.go('managePallet', { palletId: pallet.palletID, pallet })
  },

  /** Begins to count a pallet, if it may be counted at this place. */
  async createAudit(palletId: Id, place: PalletPlace = {}) {
    const isLeft = screens.whetherLeft()
    const isValid = await answerTo(palletSteps.checkPlace(palletId, place), (failure) => {
      if (failedWith(failure, 404)) return tellMissing(withoutZeros(palletId))
      if (!wasCancelled(failure)) $kvToastr.error(reasonOf(failure), 5000)
    })
    if (isValid && !isLeft()) await palletSteps.startPalletAudit(palletId, place.bin)
  },

  /** Fails if the pallet may not be counted at this place. */
  async checkPlace(palletId: Id, { locationId, deptNbrs }: PalletPlace): Promise<true> {
    const options = { user: user.getUser(), palletId, locationId, deptNbrs }
    await PalletCountServicesPublic.ALValidPalToBeAudited(options)
    return true
  },

  async startPalletAudit(palletID: Id, bin?: string) {
    const isLeft = screens.whetherLeft()
    // If the associate could cancel here, the audit might be open without the app knowing.
    const audit = await answerTo(
      palletSteps.beginAudit(palletID, bin),
      (failure) => tellRefused(failure, 'errStartAudit'),
      { canCancel: false },
    )
    // The associate doesn't see the pallet, so its count must not lock out others.
    if (audit && (isLeft() || !(await palletSteps.openPallet(palletID)))) await palletSteps.giveBack(audit)
  },

  async beginAudit(palletID: Id, location?: string): Promise<PalletAuditStart> {
    const audit: PalletAuditStart = { pallet: withoutZeros(palletID), location }
    try {
      await begin(audit)
    } catch (failure) {
      if (!wasRefused(failure)) void palletSteps.giveBack(audit)
      throw failure
    }
    takeUp(audit)
    return audit
  },

  /** The open count of this pallet. Counts of other pallets may also be open if cancelling them has failed. */
  auditInHand: (palletID = ''): PalletAuditStart | undefined => inHand()[palletID],

  /** Begins the count again if nobody knows whether it is still open. */
  async goOnWithAudit(audit: PalletAuditStart) {
    if (!audit.auditStartTime) await (audit.ending = begin(audit))
  },

  /** Records the items as the whole content of the pallet. If that fails, the count can be sent again. */
  finalizePalletAudit: (
    audit: PalletAuditStart,
    items: readonly PalletAuditItem[],
    palletExpDate?: Date | null,
  ) =>
    end(audit, async (opened) => {
      try {
        await PalletCountServicesPublic.finalizePalletAudit({ ...opened, items, palletExpDate })
      } catch (failure) {
        // Only beginning the audit again tells whether a colleague has taken the pallet over, and who.
        if (hasNamedError(failure)) await begin(audit).catch(throwIfHeldElsewhere)
        throw failure
      }
    }),

  /** Tells the associate that the count can't be recorded, and names the colleague who has taken the pallet over. */
  tellNotFinalized: (failure: unknown) => tellRefused(failure, 'errNoPAFinalize'),

  /** Cancels the audit. Resolves to true if others can count the pallet again. */
  cancelAudit: (audit: PalletAuditStart): Promise<boolean> =>
    succeeds(
      repeatable(`${text('cancel')}: ${nameOfPallet(audit.pallet)}`),
      () => cancel(audit),
      inPopup('errCancelAudit'),
      { canCancel: false },
    ),

  /** Cancels the audit in the background, once the running request has ended, so that others can count the pallet. */
  giveBack: (audit: PalletAuditStart): Promise<void> => $oruLoading.quietly(release(audit)),
}

export const nameOfPallet = (palletID: Id) => `${text('palletIdText')} ${palletID}`

const tellMissing = (palletID: string) =>
  $kvToastr.error(text('palletWithPalletID') + palletID + text('notFoundMsg'), 5000)

/** The back end's reason for a refusal, or a general message if there was no valid reply. */
const reasonOf = (failure: unknown) =>
  (wasRefused(failure) && (failure as ServiceError).errorDesc) || text('errStartAudit')

const isHeldElsewhere = (failure: unknown) => failedWith(failure, 400) || failedWith(failure, 402)

function throwIfHeldElsewhere(failure: unknown) {
  if (isHeldElsewhere(failure)) throw failure
}

function tellRefused(failure: unknown, otherwise: TextKey) {
  const msg = isHeldElsewhere(failure) ? reasonOf(failure) : text(otherwise)
  if (!wasCancelled(failure)) void $kvBasicPopup.show({ msg })
}

/** Begins the audit. If this associate has begun it before, the back end continues it. */
async function begin(audit: PalletAuditStart) {
  const { pallet } = audit
  const send = () => PalletCountServicesPublic.beginPalletAudit({ user: user.getUser(), palletID: pallet })
  // The colleague may have given the pallet back. The audit is then open for this associate and has to be ended.
  if (audit.isTakenOver) takeUp(audit)
  try {
    const { auditStartTime } = await heldAudits.begin('pallet', pallet, send)
    return (audit.auditStartTime = auditStartTime)
  } catch (failure) {
    if (isHeldElsewhere(failure)) layDown(audit, true)
    throw failure
  }
}

type OpenAudit = WrapperOptions & { pallet: string; auditStartTime: string }

/** Ends an audit. Until that gets a reply, nobody knows whether the audit is open. */
function end(audit: PalletAuditStart, how: (opened: OpenAudit) => Promise<unknown>): Promise<void> {
  async function run() {
    const { pallet, auditStartTime = await begin(audit) } = audit
    audit.auditStartTime = undefined
    await how({ user: user.getUser(), pallet, auditStartTime })
    layDown(audit)
  }
  const ending = run()
  audit.ending = ending
  return ending
}

const cancel = (audit: PalletAuditStart) =>
  end(audit, async (opened) => {
    if (isNewest(audit)) await PalletCountServicesPublic.cancelPalletAudit(opened)
  })

/** The count of a pallet may have been begun again since. */
const isNewest = (audit: PalletAuditStart) => (inHand()[audit.pallet] ?? audit) === audit

async function release(audit: PalletAuditStart) {
  await audit.ending?.catch(() => {})
  if (audit.isOver) return
  const isOpen = isNewest(audit)
  putAway(audit)
  if (isOpen) await heldAudits.giveBack('pallet', audit.pallet)
}

function takeUp(audit: PalletAuditStart) {
  Object.assign(audit, { isOver: false, isTakenOver: false })
  appCache().add(IN_HAND, { ...inHand(), [audit.pallet]: audit })
}

function layDown(audit: PalletAuditStart, isTakenOver = false) {
  if (isNewest(audit)) heldAudits.end('pallet', audit.pallet)
  audit.isTakenOver = isTakenOver
  putAway(audit)
}

function putAway(audit: PalletAuditStart) {
  audit.isOver = true
  const { [audit.pallet]: open, ...others } = inHand()
  if (open === audit) appCache().add(IN_HAND, others)
}

declare module '@/core/events' {
  interface NewsEvents {
    /** The content of a pallet may have changed. Without a record, it was not read again since. */
    palletChanged: [palletId: string, pallet?: PalletDetails]
    /** These pallets no longer exist, because their items were moved onto another one. */
    palletsJoined: [palletIds: readonly string[]]
  }
}
