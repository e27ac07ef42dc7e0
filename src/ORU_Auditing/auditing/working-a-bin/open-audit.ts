import { computed, reactive, ref } from 'vue'
import { answerTo, logged, succeeds } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { inPopup, tellAndLeave } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { failedWith, wasCancelled, type ServiceError } from '@/ORU_SOAPClient/service-error'
import { AuditServicePublic, type AuditedItem } from '@/ORU_SOAPClient/services/audit.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'

export const SECTION = 'AuditingMain'

/** The audit of a bin as the back end keeps it. Nobody else can audit the bin meanwhile. */
export function useOpenAudit(screen: Screen<'auditingMain'>, sgln: string) {
  const auditStartTime = ref<string>()
  const hasFailed = ref(false)
  const isGivenUp = ref(false)

  async function begin() {
    hasFailed.value = isGivenUp.value = false
    const begun = await answerTo(
      AuditServicePublic.BeginAudit({ user: user.getUser(), sgln }),
      (failure) => void (wasCancelled(failure) || tellAndLeave(screen, whyNotBegun(failure))),
    )
    auditStartTime.value = begun?.auditStartTime
    hasFailed.value = !begun
    if (!screen.inFront) letGo()
  }

  const opened = () => ({ sgln, auditStartTime: auditStartTime.value! })

  function close() {
    auditStartTime.value = undefined
  }

  /** Others can audit the bin then. Nobody has to wait for that. */
  function letGo() {
    if (auditStartTime.value) logged(SECTION, AuditServicePublic.CancelAudit, opened()).catch(() => {})
    close()
  }
  screen.onDestroyed(letGo)

  /** Answers whether the audit has ended by this. */
  async function end(change: Promise<unknown>, whenFailed: (failure: unknown) => object) {
    const isOver = await succeeds(change, whenFailed)
    if (isOver) close()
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
    record(items: readonly AuditedItem[]) {
      const itemList = items.map((item) => ({ item }))
      const count = { ...opened(), itemList }
      return end(logged(SECTION, AuditServicePublic.RecordAudit, count), inPopup('errAddItemToBin'))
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
