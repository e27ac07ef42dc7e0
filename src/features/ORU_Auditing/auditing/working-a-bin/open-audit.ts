import { computed, reactive, ref } from 'vue'
import { AuditServicePublic, type AuditedItem } from '@/back-end/operations/audit'
import { failedWith, wasCancelled, wasUnanswered, type ServiceError } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, logged, succeeds } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup, tellAndLeave, unlessCancelled } from '@/kit/telling'

export const SECTION = 'AuditingMain'

/** The audit of a bin as the back end keeps it. Nobody else can audit the bin meanwhile. */
export function useOpenAudit(screen: Screen<'auditingMain'>, sgln: string) {
  const auditor = user.getUser()
  const auditStartTime = ref<string>()
  const hasFailed = ref(false)
  const isGivenUp = ref(false)
  /** The count was handed in, but no answer came. */
  let mayBeOver = false
  let ending: Promise<unknown> = Promise.resolve()

  async function begin() {
    hasFailed.value = isGivenUp.value = false
    hasFailed.value = !(await open((msg) => tellAndLeave(screen, msg)))
    if (!screen.inFront) void letGo()
  }

  /** Answers whether the audit is open. One that this associate has begun before goes on. */
  async function open(tell: (whyNot: string) => unknown): Promise<boolean> {
    const begun = await answerTo(
      AuditServicePublic.BeginAudit({ user: auditor, sgln }),
      unlessCancelled((failure) => tell(whyNotBegun(failure))),
    )
    if (!begun) return false
    auditStartTime.value = begun.auditStartTime
    mayBeOver = false
    return true
  }

  const opened = () => ({ sgln, auditStartTime: auditStartTime.value! })

  function close() {
    auditStartTime.value = undefined
  }

  /** Others can audit the bin then. Nobody has to wait for that, but a count that is on its way comes first. */
  async function letGo() {
    await ending
    if (auditStartTime.value)
      logged(SECTION, AuditServicePublic.CancelAudit, opened(), auditor).catch(() => {})
    close()
  }
  screen.onDestroyed(letGo)

  /** Answers whether the audit has ended by this. */
  function end(change: Promise<unknown>, whenFailed: (failure: unknown) => object) {
    const isOver = succeeds(change, whenFailed)
    ending = isOver.then((isOver) => isOver && close())
    return isOver
  }

  return reactive({
    isOpen: computed(() => !!auditStartTime.value),
    hasFailed,
    /** The associate wants nothing more of it, which the back end did not take. */
    isGivenUp,
    begin,
    letGo,

    /** The bin holds these items from then on, and nothing else. */
    async record(items: readonly AuditedItem[]) {
      if (mayBeOver && !(await open((msg) => $kvBasicPopup.show({ msg })))) return false
      const itemList = items.map((item) => ({ item }))
      const count = { ...opened(), itemList }
      return end(logged(SECTION, AuditServicePublic.RecordAudit, count), (failure) => {
        mayBeOver = wasUnanswered(failure)
        return inPopup('errAddItemToBin')(failure)
      })
    },

    cancel() {
      return end(logged(SECTION, AuditServicePublic.CancelAudit, opened()), (failure) => {
        isGivenUp.value = !wasCancelled(failure)
        return inPopup('errCancelAudit')(failure)
      })
    },
  })
}

/** Whoever audits the bin is named by the back end. */
function whyNotBegun(failure: unknown) {
  const isHeldElsewhere = failedWith(failure, 400) || failedWith(failure, 402)
  return (isHeldElsewhere && (failure as ServiceError).errorDesc) || text('errStartAudit')
}
