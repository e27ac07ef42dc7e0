/*
 * Opens a dialog and suspends the hardware keys while it is open, and blocks the scanner too
 * unless the caller wants it left alone. A button, the back key, a scan, a tap on the card, the
 * timeout and the returned handle can all close it, and they all end in one cleanup that undoes
 * what start set up. Button presses and the timeout also go into the usage log.
 */
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { on } from '@/ORU_Mobile/core/events'
import type { Content } from '@/ORU_Mobile/core/markup'
import Dialog from '@/ORU_Mobile/core/overlays/dialog.vue'
import { openLayer } from '@/ORU_Mobile/core/overlays/layers'
import { text } from '@/ORU_Mobile/core/text'
import { LoggingServices } from '@/ORU_SOAPClient/services/logging.service.public'
import { hardwareKey } from '../peripheral/hardwareKey'
import { scanner } from '../peripheral/scanner'

export interface ModalOptions {
  title: string
  /** A component closes the modal by its event `close`. */
  content: Content
  hasTwoButtons?: boolean
  /** A tap anywhere on the card closes it. */
  hasNoButtons?: boolean
  leftBtnText?: string
  rightBtnText?: string
  /** Runs before the modal closes, and keeps it open by throwing. */
  leftBtnAction?: () => void
  rightBtnAction?: () => void
  /**
   * With this set, the modal neither blocks nor unblocks the scanner.
   */
  shouldEnableScanner?: boolean
  scanToClose?: boolean
  /**
   * In milliseconds. Zero or nothing means that no timer is started.
   */
  autoCloseTimeout?: number
  autoCloseAction?: () => void
  /** Goes into the usage log with each button press. */
  metaData?: unknown
}

export interface Modal {
  /** Closes it without any action. */
  cleanup: () => void
}

/** A dialog that answers the back key and tells the usage log which button was pressed. */
export const $kvModal = {
  start(options: ModalOptions): Modal {
    let isOpen = true
    if (!options.shouldEnableScanner) scanner.block('popup')
    hardwareKey.suspendForModal()

    // May be called more than once, as when an action closes the modal and press then does so
    // again; the flag keeps the keys from being resumed twice for one suspension. It uses
    // stopListening, remove and timer, which are set further down, so it must not run before start
    // has reached them.
    const cleanup = () => {
      if (!isOpen) return
      isOpen = false
      if (!options.shouldEnableScanner) scanner.unblock('popup')
      stopListening()
      hardwareKey.resume()
      remove()
      // Keeps autoCloseAction from running after the modal was closed in another way. Without a
      // timeout the timer is undefined, which clearTimeout ignores.
      window.clearTimeout(timer)
    }
    const stopListening = on('scanned', () => options.scanToClose && cleanup())
    const remove = openLayer({
      component: Dialog,
      props: {
        title: options.title,
        contents: [options.content],
        buttons: buttonsOf(options).map(({ text, action }) => ({ text, onTap: () => press(text, action) })),
        onTapCard: () => options.hasNoButtons && cleanup(),
        onClose: cleanup,
      },
      onBackKey: cleanup,
    })
    const timer = options.autoCloseTimeout
      ? window.setTimeout(closeByItself, options.autoCloseTimeout)
      : undefined

    function press(buttonText: string, action?: () => void) {
      try {
        // Only an error thrown at once skips the cleanup and keeps the modal open. A promise isn't
        // awaited, so one that rejects later has no such effect. The press is logged either way.
        action?.()
        cleanup()
      } catch (reason) {
        console.log('the modal stays open', reason)
      }
      log(options, buttonText)
    }

    function closeByItself() {
      // Closes first, so that the action runs with the keys and the scanner already released.
      cleanup()
      console.log('modal closed due to timeout')
      options.autoCloseAction?.()
      log(options, 'No button clicked')
    }

    return { cleanup }
  },
}

function buttonsOf(options: ModalOptions) {
  const { hasTwoButtons, hasNoButtons, leftBtnText, rightBtnText, leftBtnAction, rightBtnAction } = options
  // Wins over hasTwoButtons when both are set.
  if (hasNoButtons) return []
  // An empty text counts as none and gets the default: OK for a single button, CANCEL and OK for
  // two. Only defaults are put into capitals here, so callers pass their own texts as they should
  // appear.
  const left = leftBtnText || text(hasTwoButtons ? 'cancel' : 'okText').toUpperCase()
  const right = rightBtnText || text('okText').toUpperCase()
  const buttons = [
    { text: left, action: leftBtnAction },
    { text: right, action: rightBtnAction },
  ]
  // A single button is the left one, so it takes leftBtnText and leftBtnAction, and the right ones
  // go unused.
  return hasTwoButtons ? buttons : buttons.slice(0, 1)
}

function log({ title, metaData }: ModalOptions, buttonText: string) {
  LoggingServices.LogEvent({
    appSection: 'Widgets and Components',
    title,
    buttonText,
    version: appScope.appVersionWidgetsComponents,
    metaData,
  })
}
