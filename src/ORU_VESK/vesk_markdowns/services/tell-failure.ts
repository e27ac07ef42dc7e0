import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { wasUnanswered } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'

/** A markdown or its correction has failed. What got no answer may have been recorded all the same. */
export function tellFailure(failed: string, failure: unknown, notConfirmed: TextKey, ms = 2000) {
  if (wasUnanswered(failure)) $kvToastr.error(`${failed}\n${text(notConfirmed)}`, 8000)
  else $kvToastr.error(failed, ms)
}
