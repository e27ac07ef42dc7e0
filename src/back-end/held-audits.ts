import { keptOnDevice } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { on } from '@/core/events'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user, type UserDetails } from '@/core/user'
import type { BeginAuditReply } from './operations/audit'
import { hasNamedError, wasRefused, type ServiceError } from './service-error'

/** An audit locks a bin or a pallet for all other associates until it is recorded or cancelled. */
interface HeldAudit {
  kind: Kind
  /** The bin's location number, or the pallet's number. */
  about: string
  by: Pick<UserDetails, 'userid' | 'site' | 'country' | 'language' | 'deviceId'>
  /** Undefined if no answer came when the audit was begun. */
  auditStartTime?: string
  isDeleteCompletedPreCount?: boolean
}

type Kind = keyof typeof cancellations

/** The audits on the screens, each with the associate who was signed in when it began. The others are left over. */
const inUse = new Map<string, UserDetails>()

/** The cancellations under way of audits that were left over. */
const cancelling = new Map<string, Promise<void>>()

/**
 * The audits that this device holds. If the cancellation of one was lost, or the app has ended meanwhile, it is
 * cancelled with the next request that gets through. Otherwise colleagues would be locked out until the same associate
 * comes back to the same place.
 */
export const heldAudits = {
  /** Sends the request that begins an audit. If this associate has begun it before, the back end continues it. */
  async begin(kind: Kind, about: string, send: () => Promise<BeginAuditReply>): Promise<BeginAuditReply> {
    const key = keyOf(kind, about)
    const isOnScreen = inUse.get(key) === user.getUser()
    inUse.set(key, user.getUser())
    // A cancellation that arrives later would also end the continued audit.
    const former = cancelling.get(key)
    if (former) await $kvServiceManager.orCancelled(former)

    const { userid, site, country, language, deviceId } = user.getUser()
    const { held, keep } = heldHere()
    const isKnown = key in held
    // The back end may have ended the former audit, so only the answer tells the start.
    const audit: HeldAudit = (held[key] = { kind, about, by: { userid, site, country, language, deviceId } })
    keep()
    try {
      const begun = await send()
      audit.auditStartTime = begun.auditStartTime
      return begun
    } catch (failure) {
      if (wasRefused(failure) && !isOnScreen) inUse.delete(key)
      if (hasNamedError(failure) || (!isKnown && wasRefused(failure))) delete held[key]
      throw failure
    } finally {
      keep()
    }
  },

  /** The back end has ended the audit. */
  end(kind: Kind, about: string) {
    const { held, keep } = heldHere()
    delete held[keyOf(kind, about)]
    keep()
  },

  /** The audit could not be cancelled. `more` has further fields of that request. */
  leave(kind: Kind, about: string, more?: Pick<HeldAudit, 'isDeleteCompletedPreCount'>) {
    const { held, keep } = heldHere()
    Object.assign(held[keyOf(kind, about)] ?? {}, more)
    keep()
    inUse.delete(keyOf(kind, about))
  },

  /** Cancels the audit in the background. Settles after the first try. */
  async giveBack(kind: Kind, about: string) {
    const key = keyOf(kind, about)
    heldAudits.leave(kind, about)
    if (key in heldHere().held) await cancelOnce(key, true)
  },
}

on('backEndAnswered', () => {
  // Until the store's configuration has come, the app doesn't know how this device reaches the back end.
  if (appScope.isBYOD === undefined) return
  for (const key in heldHere().held) {
    if (inUse.get(key) !== user.getUser()) void cancelOnce(key)
  }
})

function cancelOnce(key: string, isFirstTry = false): Promise<void> {
  const ending = cancelling.get(key) ?? cancel(key, isFirstTry).finally(() => cancelling.delete(key))
  cancelling.set(key, ending)
  return ending
}

async function cancel(key: string, isFirstTry: boolean) {
  const { held, keep } = heldHere()
  const audit = held[key]!
  try {
    await cancellations[audit.kind](audit, audit.by as UserDetails)
  } catch (failure) {
    const isOver = hasNamedError(failure)
    const isInTrouble = !isOver && wasRefused(failure) && !(failure as ServiceError).unsent
    // After a second refusal, the server is not asked again until the next associate or the next start.
    if (isInTrouble && !isFirstTry) inUse.set(key, user.getUser())
    if (!isOver) return
  }
  delete held[key]
  keep()
}

/** The requests that cancel an audit. If its start is unknown, beginning it again tells. */
const cancellations = {
  async bin(audit: HeldAudit, user: UserDetails) {
    const { about: sgln, isDeleteCompletedPreCount } = audit
    const { BeginAudit, CancelAudit } = (await import('./operations/audit')).AuditServicePublic
    audit.auditStartTime ??= (await BeginAudit({ user, sgln })).auditStartTime
    await CancelAudit({ user, sgln, auditStartTime: audit.auditStartTime, isDeleteCompletedPreCount })
  },

  async pallet(audit: HeldAudit, user: UserDetails) {
    const { about: pallet } = audit
    const operations = (await import('./operations/pallet-count')).PalletCountServicesPublic
    audit.auditStartTime ??= (await operations.beginPalletAudit({ user, palletID: pallet })).auditStartTime
    await operations.cancelPalletAudit({ user, pallet, auditStartTime: audit.auditStartTime })
  },
}

/** Includes the associate, because the next one may hold the same bin. */
const keyOf = (kind: Kind, about: string) => `${kind} ${about} ${user.getUser().userid}`

/** The audits at the store in hand. The device keeps them in case the app ends. */
function heldHere() {
  const { country, site } = user.getUser()
  const { entry: held, keep } = keptOnDevice<Record<string, HeldAudit>>(`heldAudits/${country}/${site}`, {})
  return { held, keep }
}
