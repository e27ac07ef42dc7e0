import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { tellNews } from '@/kit/still-true'

const TOAST_MS = 3000

export const tell = (key: TextKey) => $kvToastr.success(text(key), TOAST_MS)

/** Nothing comes of it. */
export const refuse = (key: TextKey) => $kvToastr.error(text(key), TOAST_MS)

/** Even to an associate who gave up. */
export const tellFailure = (key: TextKey) => () => refuse(key)

export const tellNotLoaded = () => $kvToastr.notReloaded(text('failedToLoadItems'), TOAST_MS)

/** Colleagues have produced the same meanwhile, so that less may be left to do. */
export const tellProduced = (produced: readonly { name: string; qty: number }[]) =>
  void tellNews(produced.map(({ name, qty }) => `${name}: ${text('produced')} ${qty}`).join('\n'))
