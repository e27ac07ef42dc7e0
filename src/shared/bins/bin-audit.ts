import { reactive, ref } from 'vue'
import { AuditServicePublic, type BeginAuditReply, type RecordAuditResult } from '@/back-end/operations/audit'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { failedWith, wasCancelled, wasRefused, type ServiceError } from '@/back-end/service-error'
import { quantityOf } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo, logged, report, unlogged, type WhenFailed } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { isStillTrue } from '@/kit/still-true'
import { inPopup, tellAndLeave } from '@/kit/telling'
import { binInHand } from './bin-selection'
import { forgetBinned, type BinItemList, type ListedEntry, type NamedBin } from './binned'

interface BinAuditOptions {
  appSection: string
  bin: NamedBin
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
  begin: () => Promise<BeginAuditReply>
  /** Whether the audit goes on: the bin may have been counted ahead already. */
  goesOn: (begun: BeginAuditReply) => Promise<boolean>
  /** What the back end is told besides when the audit is given up, and with the count. */
  ofAudit: () => { isDeleteCompletedPreCount?: boolean }
  ofCount: () => { isDeleteCompletedPreCount?: boolean; isStoreInAnnualInv: boolean }
  /** Whether the count was taken. */
  finish: (recorded: RecordAuditResult) => Promise<boolean>
  /** Where this count is itself made ahead. */
  tellNotRecorded?: WhenFailed
}

/**
 * The count of a bin as the back end keeps it. While it is open, nobody else can count the bin. Only a new beginning
 * tells whether an audit is still open that was begun, ended or recorded without a clear answer.
 */
export function useBinAudit(
  screen: Screen,
  { appSection, bin, whyHeld = (description) => description, precounts }: BinAuditOptions,
) {
  const { sgln } = bin
  const isOpen = ref(false)
  const hasFailed = ref(false)
  const whyFailed = ref<string>()
  /** It may be open at the back end. */
  let isHeld = false
  let auditStartTime: string | undefined
  let underWay: Promise<unknown> = Promise.resolve()

  async function begin() {
    hasFailed.value = false
    whyFailed.value = undefined
    // Only an audit that has begun can be given up.
    const beginning = $oruLoading.quietly(start()).catch(() => false)
    underWay = beginning
    hasFailed.value = !(await beginning)
  }

  async function start(): Promise<boolean> {
    await $oruLoading.during(givenBack.get(sgln) ?? Promise.resolve())
    await precounts?.prepare()
    if (!screen.inFront) return false
    const begun = await open((msg) => {
      whyFailed.value = msg
      return tellAndLeave(screen, msg)
    })
    isOpen.value = !!begun
    if (begun) void leaveUnlessGoesOn(begun)
    return !!begun
  }

  async function leaveUnlessGoesOn(begun: BeginAuditReply) {
    if (screen.inFront && !(await goesOn(begun)) && screen.inFront) void screens.back()
  }

  const goesOn = async (begun: BeginAuditReply) => !precounts || precounts.goesOn(begun)

  const open = (tell: (whyNot: string) => unknown) =>
    answerTo(beginAudit(), async (failure) => wasCancelled(failure) || tell(whyNotBegun(failure)))

  /** An audit that this associate has begun before goes on. */
  async function beginAudit(): Promise<BeginAuditReply> {
    isHeld = true
    try {
      const begun = await (precounts?.begin() ?? unlogged(AuditServicePublic.BeginAudit, { sgln }))
      auditStartTime = begun.auditStartTime
      return begun
    } catch (failure) {
      isHeld = !wasRefused(failure)
      throw failure
    }
  }

  function whyNotBegun(failure: unknown): string {
    const isElsewhere = failedWith(failure, 400) || failedWith(failure, 402)
    return (isElsewhere && whyHeld((failure as ServiceError).errorDesc ?? '')) || text('errStartAudit')
  }

  /** For what ends the audit: until that is clearly answered, nobody knows whether it is open. */
  function takeOpened() {
    const opened = { sgln, auditStartTime: auditStartTime!, ...precounts?.ofAudit() }
    auditStartTime = undefined
    return opened
  }

  function close() {
    isHeld = isOpen.value = false
  }

  async function record(list: BinItemList): Promise<boolean> {
    if (!auditStartTime && !(await goesOnAgain())) return false
    if (!(await holdsNoMore(list))) return false
    const itemList = list
      .entries()
      .map((entry) => ({ item: { ...entry.item, displayQuantity: list.countOf(entry) } }))
    const count = { ...takeOpened(), itemList, ...precounts?.ofCount() }
    const recording = logged(appSection, AuditServicePublic.RecordAudit, count)
    const whenRefused = precounts?.tellNotRecorded ?? inPopup('errAddItemToBin')
    if (!(await succeeds(repeatable(bin.bin), recording, whenRefused))) return false
    if (precounts && !(await precounts.finish(await recording))) return false
    forgetBinned(bin)
    close()
    return true
  }

  async function goesOnAgain(): Promise<boolean> {
    const begun = await open((msg) => $kvBasicPopup.show({ msg }))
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

  /** Whoever gives up a count that the back end does not is free to leave all the same. */
  async function cancel(): Promise<boolean> {
    try {
      await $oruLoading.during(giveBack(), { isChange: true })
    } catch (failure) {
      if (wasCancelled(failure)) return false
      let told: unknown
      if (isHeld && wasRefused(failure))
        report(failure, () => void (told = inPopup('errCancelAudit')(failure)))
      await told
    }
    return true
  }

  /** Others can count the bin then. What is under way comes first. */
  function letGo(): Promise<unknown> {
    isOpen.value = false
    const giving = underWay.then(() => (isHeld ? giveBack() : undefined)).catch(() => {})
    givenBack.set(sgln, giving)
    return giving
  }

  return reactive({
    isOpen,
    /** It could not be begun. */
    hasFailed,
    /** Nothing when the associate gave up the beginning. */
    whyFailed,
    askAgain: begin,
    /** Others may be kept from counting the bin, or have taken it over while it was counted here. */
    isHeld: () => isHeld || isOpen.value,
    begin,
    /** The bin holds these items from then on, and nothing else. What is not taken can be recorded again. */
    record: (list: BinItemList) => (underWay = record(list)) as Promise<boolean>,
    cancel: () => (underWay = cancel()) as Promise<boolean>,
    letGo,
  })
}

/** What was given up last, by bin: the next audit waits for that, or it would be given up with it. */
const givenBack = new Map<string, Promise<unknown>>()

/**
 * Whether the bin holds no more items than when its label was scanned, but for those that the count has brought to light:
 * a colleague may bin while it is counted. Whatever is not in the count is gone from the books.
 */
async function holdsNoMore({ bin: { sgln }, entries }: BinItemList): Promise<boolean> {
  const bin = binInHand()
  // Lists may tell how many items are to be picked instead.
  const held = bin?.sgln === sgln && bin.binBarcode ? quantityOf(bin.skuQty) : undefined
  if (!bin || held === undefined) return true
  const isNew = ({ currentBinQty }: ListedEntry) => !quantityOf(currentBinQty)
  const most = held + entries().filter(isNew).length
  return isStillTrue({
    shown: most,
    async read() {
      const [found] = await unlogged(BinningServicesPublic.GetBinList, { sgln })
      return Math.max(most, quantityOf(found?.skuQty) ?? 0)
    },
    whenNew(now) {
      bin.skuQty = now
      return `${bin.bin}: ${text('itemsText')} ${now}`
    },
    whenFailed: 'errBinLookup',
  })
}

/** To count nothing is to empty the bin. */
export const askToDump = () =>
  $kvAdvPopup.show({
    title: text('dumpBinText'),
    msg: text('dumpBinConfirmText'),
    leftText: text('cancel').toUpperCase(),
    rightText: text('dumpText').toUpperCase(),
    rightType: 'bad',
    rightTap: () => true,
  })
