import { attempt } from './attempt'
import { command, type Failure, type Success } from './command'
import { fireDocumentEvent, native, onChannelReady, untilChannelReady } from './native'

export interface ScanData {
  value: string
  /** The label type, such as "LABEL-TYPE-UPCA". */
  type: string
}

export interface ScannedEvent extends Event {
  value: string
  barcode: ScanData
}

interface ScannerMessage {
  event: string
  scanData?: ScanData
  scannerList?: string[]
}

type Operation<T> = (success?: Success<T>, error?: Failure) => Promise<T>

const SERVICE = 'KVBarcodeScanner'
const run = <T>(action: string, given: unknown[]) => command<T>(SERVICE, action, given)

/** The barcode scanner of store devices and phones. What it reads arrives as the document event "scanned". */
export const kvBarcodeScanner = {
  getScannerList: ((...given) => run('getScannerList', given)) as Operation<string[]>,
  setScanner: ((...given: unknown[]) => run('setScanner', given)) as {
    (name: string): Promise<unknown>
    (success: Success<unknown>, error: Failure | undefined, name: string): Promise<unknown>
  },
  // No screen uses `enable` and `disable`.
  enable: ((...given) => run('enable', given)) as Operation<unknown>,
  disable: ((...given) => run('disable', given)) as Operation<unknown>,
  /** Scans once with the camera. */
  startScan: ((...given) => run('startScan', given)) as Operation<unknown>,
}

declare global {
  interface Window {
    /** Only set if the device has the plugin. */
    kvBarcodeScanner?: typeof kvBarcodeScanner
  }
}

export function listenToScanner() {
  let heard: object | undefined
  function listen() {
    const channel = {}
    heard = undefined
    const tell = (message?: ScannerMessage) => {
      // After a second call, the scanner may tell scans to either channel, or to both.
      if (message && (heard ??= channel) === channel) tellPage(message)
    }
    attempt('hear the scanner', () => native()!.exec(tell, undefined, SERVICE, 'setMessageChannel', []))
  }
  onChannelReady(listen)
  // A container may be ready without ever saying so. If it isn't ready yet, its event repeats the call later.
  void untilChannelReady().then(() => native()?.channelReady === false && listen())
}

const IMAGER = '2D Barcode Imager'

/** Scans with the imager, if the device has one. */
export async function chooseScanner() {
  try {
    const scanners = await window.kvBarcodeScanner?.getScannerList()
    if (scanners?.includes(IMAGER)) await window.kvBarcodeScanner!.setScanner(IMAGER)
  } catch (error) {
    console.error('error setting scanner', error)
  }
}

function tellPage(message: ScannerMessage) {
  if (message.event === 'scanned') {
    fireDocumentEvent('scanned', { value: message.scanData!.value, barcode: message.scanData })
  } else if (message.event === 'scannerListChanged') {
    fireDocumentEvent('scannerListChanged', { scannerList: message.scannerList })
  } else if (message.event === 'cameraScannerTimedOut') {
    fireDocumentEvent('cameraScannerTimedOut')
  }
}
