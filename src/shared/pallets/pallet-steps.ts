import type { PalletUPCEntry } from '@/back-end/adapters/aisle-location'
import { list } from '@/back-end/adapters/base'
import { withoutZeros, type Id } from '@/back-end/aisle-operation'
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
  pallet: string
  /** Missing while nobody knows whether the audit is still open. A new beginning tells. */
  auditStartTime?: string
  /** The bin to which the pallet returns. */
  location?: string
  isOver?: boolean
  /** Somebody else counts the pallet by now. */
  isTakenOver?: boolean
  /** What ends it, and may fail to. */
  ending?: Promise<unknown>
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

on('associateLeaves', () => Object.values(inHand()).forEach(palletSteps.giveBack))

/** Opens pallets, and counts what they hold. */
export const palletSteps = {
  /** Answers nothing when there is no such pallet. */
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

  /** As `readPallet`, and says when there is no such pallet. */
  async findPallet(palletID: string) {
    const pallet = await palletSteps.readPallet(palletID)
    if (!pallet) tellMissing(palletID)
    return pallet
  },

  /** Answers nothing when the pallet can't be read, and says so unless the associate gave up. */
  getPalletDetails: (palletID: Id): Promise<PalletDetails | undefined> =>
    answerTo(palletSteps.findPallet(withoutZeros(palletID)), 'itemsInpalletNotFound'),

  /** Shows a pallet, and answers whether that came about. */
  async openPallet(palletID: Id): Promise<boolean> {
    const pallet = await palletSteps.getPalletDetails(palletID)
    return !!pallet && $stateLoader.go('managePallet', { palletId: pallet.palletID, pallet })
  },

  /** Counts a pallet, if it may be counted in this place. */
  async createAudit(palletId: Id, place: PalletPlace = {}) {
    const isLeft = screens.whetherLeft()
    const isValid = await answerTo(palletSteps.checkPlace(palletId, place), (failure) => {
      if (failedWith(failure, 404)) return tellMissing(withoutZeros(palletId))
      if (!wasCancelled(failure)) $kvToastr.error(reasonOf(failure), 5000)
    })
    if (isValid && !isLeft()) await palletSteps.startPalletAudit(palletId, place.bin)
  },

  /** Fails when the pallet may not be counted there. */
  async checkPlace(palletId: Id, { locationId, deptNbrs }: PalletPlace): Promise<true> {
    const options = { user: user.getUser(), palletId, locationId, deptNbrs }
    await PalletCountServicesPublic.ALValidPalToBeAudited(options)
    return true
  },

  async startPalletAudit(palletID: Id, bin?: string) {
    const isLeft = screens.whetherLeft()
    // Given up half-way, it might be open without anybody knowing.
    const audit = await answerTo(
      palletSteps.beginAudit(palletID, bin),
      (failure) => tellRefused(failure, 'errStartAudit'),
      { canCancel: false },
    )
    // Nobody else could count it as long as this count is open.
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

  /** The count of this pallet, if it is open. Others may be, where they could not be given up. */
  auditInHand: (palletID = ''): PalletAuditStart | undefined => inHand()[palletID],

  /** Begins the count again where nobody knows whether it is still open. */
  async goOnWithAudit(audit: PalletAuditStart) {
    if (!audit.auditStartTime) await (audit.ending = begin(audit))
  },

  /** The pallet holds these items from then on, and nothing else. What is not taken can be sent again. */
  finalizePalletAudit: (
    audit: PalletAuditStart,
    items: readonly PalletAuditItem[],
    palletExpDate?: Date | null,
  ) =>
    end(audit, async (opened) => {
      try {
        await PalletCountServicesPublic.finalizePalletAudit({ ...opened, items, palletExpDate })
      } catch (failure) {
        // Only a new beginning tells whether somebody else counts the pallet by now, and who.
        if (hasNamedError(failure)) await begin(audit).catch(throwIfHeldElsewhere)
        throw failure
      }
    }),

  /** For a count that can't be handed in: names whoever counts the pallet in its place. */
  tellNotFinalized: (failure: unknown) => tellRefused(failure, 'errNoPAFinalize'),

  /** Answers whether the pallet is free again. */
  cancelAudit: (audit: PalletAuditStart): Promise<boolean> =>
    succeeds(
      repeatable(`${text('cancel')}: ${nameOfPallet(audit.pallet)}`),
      cancel(audit),
      inPopup('errCancelAudit'),
      { canCancel: false },
    ),

  /** Others can count the pallet then. What is under way comes first. */
  giveBack: (audit: PalletAuditStart): Promise<void> => $oruLoading.quietly(release(audit)),
}

export const nameOfPallet = (palletID: Id) => `${text('palletIdText')} ${palletID}`

const tellMissing = (palletID: string) =>
  $kvToastr.error(text('palletWithPalletID') + palletID + text('notFoundMsg'), 5000)

/** What the back end says; an answer that never came, or made no sense, says nothing. */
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

/** An audit that this associate has begun before goes on. */
async function begin(audit: PalletAuditStart) {
  const options = { user: user.getUser(), palletID: audit.pallet }
  // Whoever had taken the pallet over may have given it back. Then it must not stay locked.
  if (audit.isTakenOver) takeUp(audit)
  try {
    const { auditStartTime } = await PalletCountServicesPublic.beginPalletAudit(options)
    return (audit.auditStartTime = auditStartTime)
  } catch (failure) {
    if (isHeldElsewhere(failure)) layDown(audit, true)
    throw failure
  }
}

type OpenAudit = WrapperOptions & { pallet: string; auditStartTime: string }

/** Until that is clearly answered, nobody knows whether the audit is open. */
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
    const open = inHand()[audit.pallet] ?? audit
    // It may have been begun again meanwhile.
    if (open === audit) await PalletCountServicesPublic.cancelPalletAudit(opened)
  })

async function release(audit: PalletAuditStart) {
  await audit.ending?.catch(() => {})
  if (!audit.isOver) await cancel(audit).catch(() => {})
}

function takeUp(audit: PalletAuditStart) {
  Object.assign(audit, { isOver: false, isTakenOver: false })
  appCache().add(IN_HAND, { ...inHand(), [audit.pallet]: audit })
}

function layDown(audit: PalletAuditStart, isTakenOver = false) {
  Object.assign(audit, { isOver: true, isTakenOver })
  const { [audit.pallet]: open, ...others } = inHand()
  if (open === audit) appCache().add(IN_HAND, others)
}

declare module '@/core/events' {
  interface NewsEvents {
    /** A pallet may hold something else now. The record is missing when it was not read since. */
    palletChanged: [palletId: string, pallet?: PalletDetails]
  }
}
