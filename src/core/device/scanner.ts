import { broadcast } from '../events'
import { $kvToastr } from '../overlays/toastr'
import { attempt } from './attempt'
import { $audio } from './audio'
import { isHalyard, triggerHalyard } from './host-container'
import type { ScanData, ScannedEvent } from './kv-barcode-scanner'
import { valueOf } from './label-types'
import { leaveField } from './soft-keyboard'

type BlockKind = 'loading' | 'popup'

/** False while the screen in front refuses scans. */
let enabled = true
let modal = false
/** The holds that have not ended yet. Scans are refused while there is at least one. */
const holds = new Set<object>()
/** The holds that `block` has begun and `unblock` will end. */
const blocks: Record<BlockKind, (() => void)[]> = { loading: [], popup: [] }

let label: ScanData | undefined

/** The complete label of a scan, for listeners that need more than its value. Only set while the listeners run. */
export const scannedLabel = () => label

/** All scans enter the app here, from the device's scanner, the host container or a camera. */
export const scanner = {
  scanReceived(read: string, labelType: string) {
    if (!enabled || holds.size) {
      console.log('scanner currently disabled')
      $audio.error()
      return
    }
    $kvToastr.forgetErrors()
    // What was typed belongs to the former item, and what comes next does not. It may be wrong, which is told now.
    leaveField()
    const event = modal ? 'scannedModal' : 'scanned'
    const value = valueOf(read, labelType)
    console.log(event, read, value)
    label = { value: read, type: labelType }
    broadcast(event, value)
    label = undefined
  },

  /** Lets the screen in front take scans again. They are still refused while there is a hold. */
  enable() {
    console.log('enabling scanner')
    enabled = true
  },

  /** Makes the screen in front refuse scans until `enable` is called or the last hold ends. */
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

  /** Begins a hold that `unblock` ends. There is one hold for all loading, and one for each popup. */
  block(kind: BlockKind) {
    if (kind === 'popup' || !blocks.loading.length) blocks[kind].push(scanner.hold())
  },

  unblock(kind: BlockKind) {
    blocks[kind].pop()?.()
    letScansIn()
  },

  /** Opens the camera. What it reads arrives like any other scan. */
  showCameraBarcodeScanner() {
    console.log('showing camera barcode scanner')
    if (isHalyard()) return void triggerHalyard('btnScan')
    attempt('scan with the camera', () =>
      window.kvBarcodeScanner?.startScan(
        () => console.log('started camera for scanning'),
        (error) => console.log('error starting camera for scanning', error),
      ),
    )
  },

  /** Until `resume` is called, scans are broadcast as "scannedModal", for a dialog instead of the screen. */
  suspendForModal() {
    modal = true
  },

  resume() {
    modal = false
  },
}

/** When the last hold ends, scans are taken again, even if the screen had disabled them. */
function letScansIn() {
  if (!enabled && !holds.size) scanner.enable()
}

document.addEventListener('scanned', (event) => {
  const { value, barcode } = event as ScannedEvent
  scanner.scanReceived(value, String(barcode.type))
})
document.addEventListener('cameraScannerTimedOut', () => console.log('scanning timed out'))
