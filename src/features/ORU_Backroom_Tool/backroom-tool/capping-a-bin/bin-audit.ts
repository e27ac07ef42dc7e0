import { computed, reactive, ref } from 'vue'
import { AuditServicePublic, type AuditedItem, type BeginAuditReply } from '@/back-end/operations/audit'
import { failedWith, wasCancelled, wasUnanswered, type ServiceError } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { markup } from '@/core/markup'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen, Verdict } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvModal, type Modal } from '@/kit/dialogs/modal'
import { tellAndLeave, unlessCancelled } from '@/kit/telling'
import { deletePrecount } from '@/shared/bins/precount'
import { arePrecountsUnderWay, finishPrecount } from './annual-precounts'
import { SECTION } from './usage'

/** The count of a bin as the back end keeps it. While it is open, nobody else can count the bin. */
export function useBinAudit(screen: Screen<'backroomToolMain'>) {
  const { sgln = '', inlsgln: locationId, view } = screen.params
  const auditor = user.getUser()
  const auditStartTime = ref<string>()
  const hasFailed = ref(false)
  let beginning: Promise<unknown> = Promise.resolve()
  let recording: Promise<boolean> | undefined
  /** Whether a precount may go. */
  let question: Modal | undefined
  let isStoreInAnnualInv = false
  /** Holds for the whole audit. */
  let isDeleteCompletedPreCount: boolean | undefined
  /** The count was handed in, but no clear answer came. */
  let mayBeOver = false

  const told = () => ({ sgln, auditStartTime: auditStartTime.value!, isDeleteCompletedPreCount })

  async function begin() {
    hasFailed.value = mayBeOver = false
    isDeleteCompletedPreCount = undefined
    appCache().remove('binFinalizeObject')
    const begun = (beginning = ask().catch(() => false))
    hasFailed.value = !(await begun)
  }

  async function ask(): Promise<boolean> {
    isStoreInAnnualInv = await $oruLoading.during(arePrecountsUnderWay())
    const begun = await open((msg) => tellAndLeave(screen, msg))
    if (begun && isPrecounted(begun)) void leaveOrDeletePrecount()
    return !!begun
  }

  /** Opens the audit. One that this associate has begun before goes on. */
  async function open(tell: (whyNot: string) => unknown) {
    const call = logged(SECTION, AuditServicePublic.BeginAudit, { sgln, ...kindOfCount() })
    const begun = await answerTo(
      call,
      unlessCancelled((failure) => tell(whyNotBegun(failure))),
    )
    if (begun) auditStartTime.value = begun.auditStartTime
    return begun
  }

  async function leaveOrDeletePrecount() {
    if (!(await askAboutPrecount()) && screen.inFront) void screens.back()
  }

  /** A count that may be over is begun anew. A precount that was taken makes way for it, if the associate agrees. */
  async function isStillOpen(): Promise<boolean> {
    if (!mayBeOver) return true
    const begun = await open((msg) => $kvBasicPopup.show({ msg }))
    mayBeOver = !begun || (isPrecounted(begun) && !(await askAboutPrecount()))
    return !mayBeOver
  }

  function kindOfCount() {
    const isStoreInAnnualInventory = isStoreInAnnualInv
    if (!isStoreInAnnualInv) return { isStoreInAnnualInventory }
    if (!view) return { mode: 'INVAUDITCAP', isStoreInAnnualInventory } as const
    const mode = view === 'COUNT' ? 'PRECOUNT' : 'AUDIT'
    return { mode, isStoreInAnnualInventory, locationId, eventId: appCache().get('invAuditId') } as const
  }

  /**
   * Answers whether the count goes on without the precount. Asks once more when the associate gave the deletion up: the
   * precount is still there then.
   */
  async function askAboutPrecount(): Promise<boolean> {
    let goesOn = false
    question = $kvModal.start({
      title: text('preCountedBin'),
      content: markup`${text('precountedBinTitle')}<br><br>${text('bkrmPrecountedBinDesc')}`,
      hasTwoButtons: true,
      rightBtnText: text('continueTxt').toUpperCase(),
      rightBtnAction: () => (goesOn = true),
    })
    await question.closed
    if (!goesOn) return false
    const outcome = await deletePrecount(sgln, SECTION)
    if (!outcome) return askAboutPrecount()
    isDeleteCompletedPreCount = outcome.isKept
    return true
  }

  /** Tells where the associate gets to: when it can't be given up, no further than one screen back. */
  async function cancel(): Promise<Verdict> {
    try {
      await $oruLoading.during(logged(SECTION, AuditServicePublic.CancelAudit, told()))
    } catch (failure) {
      if (wasCancelled(failure)) return false
      await $kvBasicPopup.show({ msg: text('errCancelAudit') })
      auditStartTime.value = undefined
      return screens.behind ?? true
    }
    auditStartTime.value = undefined
    return true
  }

  /** Tells whether the bin is done with. */
  async function record(items: readonly AuditedItem[], bin: string): Promise<boolean> {
    if (!(await isStillOpen())) return false
    const itemList = items.map((item) => ({ item }))
    const ofPrecount = view && { isDeleteCompletedPreCount: undefined }
    const count = { ...told(), itemList, isStoreInAnnualInv, ...ofPrecount }
    try {
      const recorded = await $oruLoading.during(logged(SECTION, AuditServicePublic.RecordAudit, count))
      if (view && isStoreInAnnualInv) await finishPrecount(bin, view, recorded)
    } catch (failure) {
      mayBeOver = wasUnanswered(failure)
      if (wasCancelled(failure)) return false
      if (view) $kvToastr.error(text('precountFailure'), 3000)
      else $kvBasicPopup.show({ msg: text('errAddItemToBin') })
      return false
    }
    auditStartTime.value = undefined
    return true
  }

  // The associate may have gone on from a screen over the count: nobody has to wait for them.
  screen.onDestroyed(async () => {
    await Promise.allSettled([recording])
    if (auditStartTime.value) logged(SECTION, AuditServicePublic.CancelAudit, told(), auditor).catch(() => {})
  })

  return reactive({
    isOpen: computed(() => !!auditStartTime.value),
    hasFailed,
    begin,
    /** For whoever leaves: once it is known whether the audit has begun. They are asked nothing more of it. */
    begun: () => beginning.then(() => question?.cleanup()),
    cancel,
    record: (...count: Parameters<typeof record>) => (recording = record(...count)),
  })
}

const isPrecounted = ({ error }: BeginAuditReply) => Number(error?.code) === 401

/** The last word of the description is the user id of whoever counts the bin. */
function whyNotBegun(failure: unknown) {
  if (!failedWith(failure, 400) && !failedWith(failure, 402)) return text('errStartAudit')
  const { errorDesc = '' } = failure as ServiceError
  return `${text('errAuditInProgress')} ${errorDesc.trim().split(/\s+/).pop()}`
}
