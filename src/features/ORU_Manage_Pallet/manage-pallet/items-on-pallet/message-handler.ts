import { $kvToastr } from '@/core/overlays/toastr'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'

/** Gathers what came of several calls, so that no message covers another. */
export function messageHandler() {
  const successes: string[] = []
  const errors: string[] = []

  function showErrors() {
    if (errors.length) void $kvBasicPopup.show({ msg: errors.splice(0).join(',\n') })
  }

  return {
    addSuccessMsg: (msg: string) => void successes.push(msg),
    /** Several calls may fail for the same reason. */
    addErrorMsg: (msg: string) => void (errors.includes(msg) || errors.push(msg)),
    /** Successes wait until the rest has succeeded, too. */
    showErrors,
    showMessages() {
      showErrors()
      if (successes.length) $kvToastr.success(successes.splice(0).join(', '), 2000)
    },
  }
}

export type MessageHandler = ReturnType<typeof messageHandler>
