import { text } from '@/core/text'
import { loggedTogether } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'

/** Runs an operation, and tells the usage log which service was asked. Features tell it no version. */
export const asking = (serviceName: string, told: object = {}) =>
  loggedTogether('Features', { version: undefined, ...told, serviceName })

let popup: Promise<unknown> | undefined

/** Once, where several lists fail together. */
export async function tellLoadingFailed() {
  popup ??= $kvBasicPopup.show({ msg: text('errLoading') })
  await popup
  popup = undefined
}
