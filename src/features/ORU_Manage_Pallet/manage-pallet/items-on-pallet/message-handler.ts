import { $kvToastr } from '@/core/overlays/toastr'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'

/** Collects the messages of several requests, so that they show together and don't cover each other. */
export function messageHandler() {
  const successes: string[] = []
  const errors: string[] = []

  function showErrors() {
    if (errors.length) void $kvBasicPopup.show({ msg: errors.splice(0).join(',\n') })
  }

  return {
    addSuccessMsg: (msg: string) => void successes.push(msg),
    /** Several requests may fail for the same reason, which is shown once. */
    addErrorMsg: (msg: string) => void (errors.includes(msg) || errors.push(msg)),
    /** Shows only the errors. The success messages wait until everything has succeeded. */
    showErrors,
    showMessages() {
      showErrors()
      if (successes.length) $kvToastr.success(successes.splice(0).join(', '), 2000)
    },
  }
}

export type MessageHandler = ReturnType<typeof messageHandler>
