import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { wasRefused } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'

/** A markdown or its correction has failed. Without a clear answer it may have been recorded all the same. */
export function tellFailure(failed: string, failure: unknown, notConfirmed: TextKey, ms = 2000) {
  if (!failure || wasRefused(failure)) $kvToastr.error(failed, ms)
  else $kvToastr.error(`${failed}\n${text(notConfirmed)}`, 8000)
}
