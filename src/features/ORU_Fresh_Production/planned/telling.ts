import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { tellNews } from '@/kit/still-true'

const TOAST_MS = 3000

export const tell = (key: TextKey) => $kvToastr.success(text(key), TOAST_MS)

/** Tells why nothing was recorded. */
export const refuse = (key: TextKey) => $kvToastr.error(text(key), TOAST_MS)

/** Shows the message even if the associate has cancelled the wait. */
export const tellFailure = (key: TextKey) => () => refuse(key)

export const tellNotLoaded = () => $kvToastr.notReloaded(text('failedToLoadItems'), TOAST_MS)

/** Tells that colleagues have recorded more meanwhile, so that less may remain to produce. */
export const tellProduced = (produced: readonly { name: string; qty: number }[]) =>
  void tellNews(produced.map(({ name, qty }) => `${name}: ${text('produced')} ${qty}`).join('\n'))
