import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'

const TOAST_MS = 3000

export const tell = (key: TextKey) => $kvToastr.success(text(key), TOAST_MS)

/** Nothing comes of it. */
export const refuse = (key: TextKey) => $kvToastr.error(text(key), TOAST_MS)

/** Even to an associate who gave up. */
export const tellFailure = (key: TextKey) => () => refuse(key)

export const tellNotLoaded = () => $kvToastr.notReloaded(text('failedToLoadItems'), TOAST_MS)
