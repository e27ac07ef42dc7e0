import { reactive, ref } from 'vue'
import { heldAudits } from '@/back-end/held-audits'
import { AuditServicePublic, type BeginAuditReply, type RecordAuditResult } from '@/back-end/operations/audit'
import {
  failedWith,
  hasNamedError,
  wasCancelled,
  wasRefused,
  type ServiceError,
} from '@/back-end/service-error'
import { quantityOf, sum } from '@/core/formats/quantity'
import { $oruLoading, type WaitOptions } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo, logged, report, unlogged, type WhenFailed } from '@/kit/ask-back-end'
import { answerToChange, repeatable } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup, tellAndLeave } from '@/kit/telling'
import { countAgain, expectContent, expectHeld, holdsTheSame, tellCounted, watchContent } from './bin-content'
import { forgetBinned, type BinItemList } from './binned'
import { tellCutOffMoves } from './cut-off-moves'

interface BinAuditOptions {
  appSection: string
  list: BinItemList
  /** The message that a colleague is counting the bin. The back end's description names them. */
  whyHeld?: (description: string) => string
  /** Given where bins may also be counted ahead of the annual inventory. */
  precounts?: Precounts
}

/** The steps that the annual inventory adds to the count of a bin. */
export interface Precounts {
  /** Finds out whether bins are being counted ahead of the inventory. */
  prepare: () => Promise<unknown>
  /** Begins the audit, and tells the back end which kind of count it is. */
  begin: () => Promise<BeginAuditReply>
  /** Whether the audit may go on. The bin may have been counted ahead already. */
  goesOn: (begun: BeginAuditReply) => Promise<boolean>
  /** Additional fields for a request that ends the audit. `ofCount` has more for the one that records the count. */
  ofAudit: () => { isDeleteCompletedPreCount?: boolean }
  ofCount: () => { isDeleteCompletedPreCount?: boolean; isStoreInAnnualInv: boolean }
  /** Completes a count that was made ahead of the inventory. Resolves to false if that failed. */
  finish: (recorded: RecordAuditResult) => Promise<boolean>
  /** The message for a count that could not be recorded, if it was made ahead of the inventory. */
  tellNotRecorded?: WhenFailed
}

/**
 * The audit of a bin, which the back end locks for other associates while it is open. If beginning, ending or
 * recording it gets no reply, only beginning it again tells whether it is still open.
 */
export function useBinAudit(
  screen: Screen,
  { appSection, list, whyHeld = (description) => description, precounts }: BinAuditOptions,
) {
  const { bin } = list
  const { sgln } = bin
  const isOpen = ref(false)
  const hasFailed = ref(false)
  const whyFailed = ref<string>()
  /** The audit may be open at the back end. */
  let isHeld = false
  let auditStartTime: string | undefined
  let isInDoubt = false
  let underWay: Promise<unknown> = Promise.resolve()

  // The associate's own pick on another screen lowers the count.
  screen.on('pickedFromBin', (from, upc, quantity) => {
    if (from.sgln !== sgln) return
    expectContent(sgln, -1)
    const entry = list.entries().find(({ item }) => item.upc === upc)
    const counted = entry && list.countOf(entry)
    if (!counted) return
    if (quantity === undefined) return countAgain(entry)
    const left = sum(counted, -quantity)
    list.recount(entry, left)
    if (left > 0) void expectHeld(list, entry)
  })

  async function begin() {
    hasFailed.value = false
    whyFailed.value = undefined
    // The next associate can't sign in before the audit has begun, because only then can it be cancelled.
    const beginning = $oruLoading.quietly(start()).catch(() => false)
    underWay = beginning
    hasFailed.value = !(await beginning)
  }

  async function start(): Promise<boolean> {
    await $oruLoading.during(givenBack.get(sgln) ?? Promise.resolve())
    await precounts?.prepare()
    if (!screen.inFront) return false
    watchContent(sgln)
    const begun = await open((msg) => {
      whyFailed.value = msg
      return tellAndLeave(screen, msg)
    })
    isOpen.value = !!begun
    if (begun) void leaveUnlessGoesOn(begun)
    if (begun) void tellCutOffMoves(bin)
    return !!begun
  }

  async function leaveUnlessGoesOn(begun: BeginAuditReply) {
    if (screen.inFront && !(await goesOn(begun)) && screen.inFront) void screens.back()
  }

  const goesOn = async (begun: BeginAuditReply) => !precounts || precounts.goesOn(begun)

  const open = (tell: (whyNot: string) => unknown, wait?: WaitOptions) =>
    answerTo(beginAudit(), async (failure) => wasCancelled(failure) || tell(whyNotBegun(failure)), wait)

  /** Begins the audit. If this associate has begun it before, the back end continues it. */
  async function beginAudit(): Promise<BeginAuditReply> {
    isHeld = true
    const send = () => precounts?.begin() ?? unlogged(AuditServicePublic.BeginAudit, { sgln })
    try {
      const begun = await heldAudits.begin('bin', sgln, send)
      auditStartTime = begun.auditStartTime
      return begun
    } catch (failure) {
      // An audit that was open before may still be, unless the back end itself says no.
      isHeld = !(isOpen.value ? hasNamedError : wasRefused)(failure)
      throw failure
    }
  }

  function whyNotBegun(failure: unknown): string {
    const isElsewhere = failedWith(failure, 400) || failedWith(failure, 402)
    return (isElsewhere && whyHeld((failure as ServiceError).errorDesc ?? '')) || text('errStartAudit')
  }

  /** Returns the fields for a request that ends the audit. Without a reply, nobody knows whether it is still open. */
  function takeOpened() {
    const opened = { sgln, auditStartTime: auditStartTime!, ...precounts?.ofAudit() }
    auditStartTime = undefined
    return opened
  }

  function close() {
    isHeld = isOpen.value = isInDoubt = false
    heldAudits.end('bin', sgln)
  }

  async function record(): Promise<boolean> {
    if (!auditStartTime && !(await goesOnAgain())) return false
    if (!(await holdsTheSame(list))) return false
    const itemList = list
      .entries()
      .map((entry) => ({ item: { ...entry.item, displayQuantity: list.countOf(entry) } }))
    const counts = list
      .entries()
      .map((entry) => [entry.item.upc, list.countOf(entry), quantityOf(entry.currentBinQty)] as const)
    const count = { ...takeOpened(), itemList, ...precounts?.ofCount() }
    const record = () => logged(appSection, AuditServicePublic.RecordAudit, count)
    const whenRefused = precounts?.tellNotRecorded ?? inPopup('errAddItemToBin')
    function lookAgain() {
      isInDoubt = true
      // The books may have this count now.
      for (const entry of list.entries()) entry.currentBinQty = undefined
    }
    const recorded = await answerToChange(repeatable(bin.bin), record, whenRefused, { lookAgain })
    if (!recorded || (precounts && !(await precounts.finish(recorded.answer)))) return false
    forgetBinned(bin)
    close()
    for (const counted of counts) tellCounted(sgln, ...counted)
    return true
  }

  async function goesOnAgain(): Promise<boolean> {
    const begun = await open((msg) => $kvBasicPopup.show({ msg }), { isChange: true })
    if (!begun) return false
    const isWanted = await goesOn(begun)
    if (!isWanted) auditStartTime = undefined
    return isWanted
  }

  async function giveBack() {
    if (!auditStartTime) await beginAudit()
    await logged(appSection, AuditServicePublic.CancelAudit, takeOpened())
    close()
  }

  /** Cancels the audit. If that fails, the associate may leave all the same. */
  async function cancel(): Promise<boolean> {
    try {
      await $oruLoading.during(giveBack(), { isChange: true })
    } catch (failure) {
      if (wasCancelled(failure)) return false
      let told: unknown
      if (isHeld) report(failure, () => void (told = inPopup('errCancelAudit')(failure)))
      await told
    }
    return true
  }

  /** Cancels the audit in the background, once the running request has ended, so that others can count the bin. */
  function letGo(): Promise<unknown> {
    isOpen.value = false
    const giving = underWay.then(() => (isHeld ? giveBack() : undefined)).catch(tellLeft)
    givenBack.set(sgln, giving)
    return giving
  }

  function tellLeft(failure: unknown) {
    heldAudits.leave('bin', sgln, precounts?.ofAudit())
    if (!isHeld) return
    // The back end may also have said that the audit is over.
    if (wasCancelled(failure) || hasNamedError(failure)) return
    report(failure, () => $kvToastr.error(`${bin.bin}: ${text('errCancelAudit')}`, 5000))
  }

  return reactive({
    isOpen,
    /** The audit could not be begun. */
    hasFailed,
    /** Undefined if the associate has cancelled the start. */
    whyFailed,
    askAgain: begin,
    /** The back end may still lock the bin for this associate. A colleague may also have taken it over. */
    isHeld: () => isHeld || isOpen.value,
    /** Names the bin if its count was sent without a reply, so that it may have been recorded. */
    inDoubt: () => (isInDoubt ? bin.bin : undefined),
    begin,
    /** Records the listed items as the whole content of the bin. If that fails, the count can be sent again. */
    record: () => (underWay = record()) as Promise<boolean>,
    cancel: () => (underWay = cancel()) as Promise<boolean>,
    letGo,
  })
}

/**
 * The last cancelled audit of each bin. A new audit waits for it, because the back end would cancel the new one, too.
 */
const givenBack = new Map<string, Promise<unknown>>()

/** Recording no items empties the bin, so the associate is asked first. */
export const askToDump = () =>
  $kvAdvPopup.show({
    title: text('dumpBinText'),
    msg: text('dumpBinConfirmText'),
    leftText: text('cancel').toUpperCase(),
    rightText: text('dumpText').toUpperCase(),
    rightType: 'bad',
    rightTap: () => true,
  })
