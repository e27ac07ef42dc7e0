import { LoggingServices } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import { on } from '@/core/events'
import type { Content } from '@/core/markup'
import { explained } from '@/core/overlays/reason'
import { text } from '@/core/text'
import { showPopup } from './popup'

export interface ModalOptions {
  title: string
  /** A component closes the modal by its event `close`. */
  content: Content
  hasTwoButtons?: boolean
  /** Shows no buttons. A tap anywhere on the card closes the modal. */
  hasNoButtons?: boolean
  leftBtnText?: string
  rightBtnText?: string
  /** Style classes of the right button. Use "bad" if it removes or ends something. */
  rightBtnType?: string
  /** Runs before the modal closes. If it throws, the modal stays open. */
  leftBtnAction?: () => void
  rightBtnAction?: () => void
  shouldEnableScanner?: boolean
  scanToClose?: boolean
  autoCloseTimeout?: number
  autoCloseAction?: () => void
  /** Goes into the usage log with each button press. */
  metaData?: unknown
}

export interface Modal {
  /** Closes the modal without running an action. */
  cleanup: () => void
  /** Settles when the modal has closed, whatever closed it. */
  closed: Promise<unknown>
}

/**
 * A dialog that stays open when the screen changes. The associate has to answer it, or can close it with the back key.
 * It records in the usage log which button was pressed.
 */
export const $kvModal = {
  start(options: ModalOptions): Modal {
    const popup = showPopup({
      title: options.title,
      contents: [explained(options.content)],
      buttons: buttonsOf(options),
      onTapCard: () => options.hasNoButtons && popup.close(),
      holdsScans: !options.shouldEnableScanner,
      stays: true,
      onClosed() {
        stopListening()
        window.clearTimeout(timer)
      },
    })
    const stopListening = on('scanned', () => options.scanToClose && popup.close())
    const timer = options.autoCloseTimeout
      ? window.setTimeout(closeByItself, options.autoCloseTimeout)
      : undefined

    function closeByItself() {
      popup.close()
      console.log('modal closed due to timeout')
      options.autoCloseAction?.()
      log(options, 'No button clicked')
    }

    return { cleanup: popup.close, closed: popup }
  },
}

function buttonsOf(options: ModalOptions) {
  const { hasTwoButtons, hasNoButtons, leftBtnText, rightBtnText, rightBtnType } = options
  if (hasNoButtons) return []
  const left = leftBtnText || text(hasTwoButtons ? 'cancel' : 'okText').toUpperCase()
  const right = rightBtnText || text('okText').toUpperCase()
  const buttons = [
    button(options, left, options.leftBtnAction),
    { ...button(options, right, options.rightBtnAction), type: rightBtnType },
  ]
  return hasTwoButtons ? buttons : buttons.slice(0, 1)
}

const button = (options: ModalOptions, label: string, action?: () => void) => ({
  text: label,
  onTap(event: Event) {
    try {
      action?.()
    } catch (reason) {
      console.log('the modal stays open', reason)
      event.preventDefault()
    }
    log(options, label)
  },
})

function log({ title, metaData }: ModalOptions, buttonText: string) {
  LoggingServices.LogEvent({
    appSection: 'Widgets and Components',
    title,
    buttonText,
    version: appScope.appVersionWidgetsComponents,
    metaData,
  })
}
