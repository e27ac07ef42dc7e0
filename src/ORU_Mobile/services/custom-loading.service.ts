import { $kvServiceManager } from '@/ORU_SOAPClient/service-manager/serviceManager.service'
import { scanner } from '@/ORU_Widgets_Components/components/peripheral/scanner'
import { waiting } from '../core/overlays/waiting'
import { hasText, text } from '../core/text'

/** Covers the screen while a back-end call runs. Calls are not counted: the first `hide` ends the wait. */
export const $oruLoading = {
  show() {
    scanner.block('loading')
    $oruLoading.showOverlay()
  },

  hide() {
    scanner.unblock('loading')
    $oruLoading.hideOverlay()
  },

  /** Covers the screen until the call has settled. */
  async during<T>(call: Promise<T>): Promise<T> {
    $oruLoading.show()
    try {
      return await call
    } finally {
      $oruLoading.hide()
    }
  },

  /** For what must not be abandoned. */
  showNoCancel() {
    waiting.value = { text: () => 'Loading' }
  },

  /** The overlay alone: scans go on. */
  showOverlay() {
    waiting.value = {
      // At the start the texts may still be on their way.
      text: () => (hasText('loading') ? text('loading') : 'Loading'),
      cancel: () => cancelPendingServiceCalls(true),
    }
  },

  hideOverlay() {
    waiting.value = undefined
  },
}

/** Abandons every back-end call in flight. Each then fails as cancelled, and its screen calls `hide`. */
export function cancelPendingServiceCalls(hideLoading: boolean) {
  $kvServiceManager.cancelAllRequests()
  if (hideLoading === true) $oruLoading.hideOverlay()
}
