import { broadcast } from '../events'
import { $kvToastr } from '../overlays/toastr'
import { $audio } from './audio'
import { isHalyard, triggerHalyard } from './host-container'
import type { ScanData, ScannedEvent } from './kv-barcode-scanner'
import { valueOf } from './label-types'
import { native } from './native'

type BlockKind = 'loading' | 'popup'

/** A screen's word. */
let enabled = true
let modal = false
/** What covers the screen and holds scans off, each until it lets go. */
const holds = new Set<object>()
/** The holds of those who name a kind instead of keeping theirs. */
const blocks: Record<BlockKind, (() => void)[]> = { loading: [], popup: [] }

let label: ScanData | undefined

/** The label of the scan that is being heard, as it was read. Listeners get its value alone. */
export const scannedLabel = () => label

/** The one way in for scans, from the device's imager, the host container or a camera. */
export const scanner = {
  scanReceived(read: string, labelType: string) {
    if (!enabled || holds.size) {
      console.log('scanner currently disabled')
      $audio.error()
      return
    }
    window.hideKeyboard?.()
    const event = modal ? 'scannedModal' : 'scanned'
    const value = valueOf(read, labelType)
    console.log(event, read, value)
    $kvToastr.forgetErrors()
    label = { value: read, type: labelType }
    broadcast(event, value)
    label = undefined
  },

  /** The screen in front takes scans, once nothing covers it. */
  enable() {
    console.log('enabling scanner')
    enabled = true
  },

  /** The screen in front refuses scans: until `enable`, or until the next hold has ended. */
  disable() {
    console.log('disabling scanner')
    enabled = false
  },

  /** Refuses scans until the returned function is called. Layers do this by themselves. */
  hold(): () => void {
    const hold = {}
    holds.add(hold)
    return () => {
      if (holds.delete(hold)) letScansIn()
    }
  },

  /** A hold that `unblock` ends: one for all loading, one for each popup. */
  block(kind: BlockKind) {
    if (kind === 'popup' || !blocks.loading.length) blocks[kind].push(scanner.hold())
  },

  unblock(kind: BlockKind) {
    blocks[kind].pop()?.()
    letScansIn()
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

/** The last hold to end opens scanning again, also where a screen had closed it. */
function letScansIn() {
  if (!enabled && !holds.size) scanner.enable()
}

document.addEventListener('scanned', (event) => {
  const { value, barcode } = event as ScannedEvent
  scanner.scanReceived(value, String(barcode.type))
})
document.addEventListener('cameraScannerTimedOut', () => console.log('scanning timed out'))
