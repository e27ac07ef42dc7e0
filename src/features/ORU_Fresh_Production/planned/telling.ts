import { explained } from '@/core/overlays/reason'
import { $kvToastr, toasts } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'

const TOAST_MS = 3000

export const tell = (key: TextKey) => $kvToastr.success(text(key), TOAST_MS)

/** Nothing comes of it. */
export const refuse = (key: TextKey) => $kvToastr.error(text(key), TOAST_MS)

/** Even to an associate who gave up. */
export const tellFailure = (key: TextKey) => () => refuse(key)

/** The plan could not be read again. What became of the last change may be unknown for that very reason, and must stay. */
export function tellNotLoaded() {
  if (toasts.some(({ kind, isFading }) => kind === 'warning' && !isFading))
    $kvToastr.add(explained(text('failedToLoadItems')))
  else refuse('failedToLoadItems')
}
