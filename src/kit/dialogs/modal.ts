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
  /** A tap anywhere on the card closes it. */
  hasNoButtons?: boolean
  leftBtnText?: string
  rightBtnText?: string
  /** Style classes of the act: "bad" for what ends something. */
  rightBtnType?: string
  /** Runs before the modal closes, and keeps it open by throwing. */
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
  /** Closes it without any action. */
  cleanup: () => void
  /** Settles once it is closed, however that came. */
  closed: Promise<unknown>
}

/**
 * A dialog that stays until it is answered, whatever screen comes, and tells the usage log which button was pressed.
 * The host's back key closes it.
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

const button = (options: ModalOptions, text: string, action?: () => void) => ({
  text,
  onTap(event: Event) {
    try {
      action?.()
    } catch (reason) {
      console.log('the modal stays open', reason)
      event.preventDefault()
    }
    log(options, text)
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
