import { wasRefused } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'

/** A markdown or its correction has failed. Without a clear answer it may have been recorded all the same. */
export function tellFailure(failed: string, failure: unknown, notConfirmed: TextKey, ms = 2000) {
  if (!failure || wasRefused(failure)) $kvToastr.error(failed, ms)
  else $kvToastr.error(`${failed}\n${text(notConfirmed)}`, 8000)
}
