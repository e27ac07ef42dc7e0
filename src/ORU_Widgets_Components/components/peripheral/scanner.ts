import { broadcast } from '@/ORU_Mobile/core/events'
import { isHalyard, triggerHalyard } from '@/ORU_Mobile/core/helpers'
import { $audio } from '@/ORU_Mobile/services/audio.service'
import type { ScannedEvent } from '@/plugins/kv-barcode-scanner'
import { native } from '@/plugins/native'
import { valueOf } from './label-types'

type BlockKind = 'loading' | 'popup'

let enabled = true
let modal = false
/** Whether the loading overlay holds scanning off, and how many popups do. */
const blocking = { loading: false, popup: 0 }

/** The one way in for scans, from the device's imager, the host container or a camera. */
export const scanner = {
  scanReceived(read: string, labelType: string) {
    if (!enabled) {
      console.log('scanner currently disabled')
      $audio.error()
      return
    }
    window.hideKeyboard?.()
    const event = modal ? 'scannedModal' : 'scanned'
    const value = valueOf(read, labelType)
    console.log(event, read, value)
    broadcast(event, value)
  },

  enable() {
    console.log('enabling scanner')
    enabled = true
  },

  disable() {
    console.log('disabling scanner')
    enabled = false
  },

  /** Holds scanning off while something covers the screen. */
  block(kind: BlockKind) {
    if (kind === 'loading') blocking.loading = true
    if (kind === 'popup') blocking.popup++
    scanner.disable()
  },

  /** The last one to release opens scanning again, whoever had closed it. */
  unblock(kind: BlockKind) {
    if (kind === 'loading') blocking.loading = false
    if (kind === 'popup') blocking.popup = Math.max(0, blocking.popup - 1)
    if (!enabled && !blocking.loading && !blocking.popup) scanner.enable()
  },

  /** What the camera reads comes back as any other scan. */
  showCameraBarcodeScanner() {
    console.log('showing camera barcode scanner')
    if (isHalyard()) triggerHalyard('btnScan')
    else if (native()) {
      void window.kvBarcodeScanner?.startScan(
        () => console.log('started camera for scanning'),
        (error) => console.log('error starting camera for scanning', error),
      )
    }
  },

  /** Scans reach no screen until `resume`. */
  suspendForModal() {
    modal = true
  },

  resume() {
    modal = false
  },
}

document.addEventListener('scanned', (event) => {
  const { value, barcode } = event as ScannedEvent
  scanner.scanReceived(value, String(barcode.type))
})
document.addEventListener('cameraScannerTimedOut', () => console.log('scanning timed out'))
