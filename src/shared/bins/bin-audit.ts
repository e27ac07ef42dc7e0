import { computed, reactive, ref } from 'vue'
import {
  AuditServicePublic,
  type AuditedItem,
  type BeginAuditReply,
  type RecordAuditResult,
} from '@/back-end/operations/audit'
import { failedWith, wasCancelled, wasUnanswered, type ServiceError } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user, type UserDetails } from '@/core/user'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup, tellAndLeave, unlessCancelled } from '@/kit/telling'

interface BinAuditOptions {
  appSection: string
  sgln: string
  /** Says that somebody else counts the bin, whom the back end's description names. */
  whyHeld?: (description: string) => string
  /** Where the bin may be counted ahead of the annual inventory. */
  precounts?: Precounts
}

/** What the annual inventory has to do with an audit, from its beginning to its end. */
export interface Precounts {
  /** Finds out whether bins are counted ahead just now. */
  prepare: () => Promise<unknown>
  /** Says what kind of count it is. */
  begin: (auditor: UserDetails) => Promise<BeginAuditReply>
  /** Whether the audit goes on: the bin may have been counted ahead already. */
  goesOn: (begun: BeginAuditReply) => Promise<boolean>
  stopAsking: () => void
  /** What the back end is told besides when the audit is given up, and with the count. */
  ofAudit: () => { isDeleteCompletedPreCount?: boolean }
  ofCount: () => { isDeleteCompletedPreCount?: boolean; isStoreInAnnualInv: boolean }
  finish: (recorded: RecordAuditResult) => Promise<unknown>
  /** Where this count is itself made ahead. */
  tellNotRecorded?: (failure: unknown) => unknown
}

/** The count of a bin as the back end keeps it. While it is open, nobody else can count the bin. */
export function useBinAudit(
  screen: Screen,
  { appSection, sgln, whyHeld = (description) => description, precounts }: BinAuditOptions,
) {
  const auditor = user.getUser()
  const auditStartTime = ref<string>()
  const hasFailed = ref(false)
  const isGivenUp = ref(false)
  /** The count was handed in, but no clear answer came. */
  let mayBeOver = false
  let beginning: Promise<unknown> = Promise.resolve()
  let ending: Promise<unknown> = Promise.resolve()

  async function begin() {
    hasFailed.value = isGivenUp.value = mayBeOver = false
    const isBegun = (beginning = start().catch(() => false))
    hasFailed.value = !(await isBegun)
    if (!screen.inFront) void letGo()
  }

  async function start(): Promise<boolean> {
    await precounts?.prepare()
    const begun = await open((msg) => tellAndLeave(screen, msg))
    if (begun) void leaveUnlessGoesOn(begun)
    return !!begun
  }

  async function leaveUnlessGoesOn(begun: BeginAuditReply) {
    if (!(await goesOn(begun)) && screen.inFront) void screens.back()
  }

  const goesOn = async (begun: BeginAuditReply) => !precounts || precounts.goesOn(begun)

  /** An audit that this associate has begun before goes on. */
  async function open(tell: (whyNot: string) => unknown): Promise<BeginAuditReply | undefined> {
    const begun = await answerTo(
      precounts?.begin(auditor) ?? AuditServicePublic.BeginAudit({ user: auditor, sgln }),
      unlessCancelled((failure) => tell(whyNotBegun(failure))),
    )
    if (begun) auditStartTime.value = begun.auditStartTime
    return begun
  }

  function whyNotBegun(failure: unknown): string {
    const isHeld = failedWith(failure, 400) || failedWith(failure, 402)
    return (isHeld && whyHeld((failure as ServiceError).errorDesc ?? '')) || text('errStartAudit')
  }

  const opened = () => ({ sgln, auditStartTime: auditStartTime.value!, ...precounts?.ofAudit() })

  function close() {
    auditStartTime.value = undefined
  }

  async function record(items: readonly AuditedItem[]): Promise<boolean> {
    if (!(await isStillOpen())) return false
    const itemList = items.map((item) => ({ item }))
    const count = { ...opened(), itemList, ...precounts?.ofCount() }
    try {
      const call = logged(appSection, AuditServicePublic.RecordAudit, count, auditor)
      const recorded = await $oruLoading.during(call)
      await precounts?.finish(recorded)
    } catch (failure) {
      mayBeOver = wasUnanswered(failure)
      const tell = precounts?.tellNotRecorded ?? inPopup('errAddItemToBin')
      void tell(failure)
      return false
    }
    close()
    return true
  }

  /** A count that may be over is begun anew. */
  async function isStillOpen(): Promise<boolean> {
    if (!mayBeOver) return true
    const begun = await open((msg) => $kvBasicPopup.show({ msg }))
    mayBeOver = !begun || !(await goesOn(begun))
    return !mayBeOver
  }

  async function cancel(): Promise<boolean> {
    try {
      await $oruLoading.during(logged(appSection, AuditServicePublic.CancelAudit, opened(), auditor))
    } catch (failure) {
      isGivenUp.value = !wasCancelled(failure)
      await inPopup('errCancelAudit')(failure)
      return false
    }
    close()
    return true
  }

  /** Others can count the bin then. Nobody has to wait for that, but a count that is on its way comes first. */
  async function letGo() {
    await ending
    if (auditStartTime.value)
      logged(appSection, AuditServicePublic.CancelAudit, opened(), auditor).catch(() => {})
    close()
  }
  screen.onDestroyed(letGo)

  return reactive({
    isOpen: computed(() => !!auditStartTime.value),
    hasFailed,
    /** The associate wants nothing more of it, which the back end did not take. */
    isGivenUp,
    begin,
    /** For whoever leaves: once it is known whether the audit has begun. They are asked nothing more of it. */
    begun: () => beginning.then(precounts?.stopAsking),
    /** The bin holds these items from then on, and nothing else. */
    record: (items: readonly AuditedItem[]) => (ending = record(items)),
    cancel: () => (ending = cancel()),
    letGo,
  })
}
