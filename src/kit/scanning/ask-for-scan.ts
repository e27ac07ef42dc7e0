import { appScope } from '@/core/app-scope'
import { scanner } from '@/core/device/scanner'
import { on } from '@/core/events'
import Icon from '@/core/style/icon.vue'
import { text } from '@/core/text'
import { showPopup, type PopupButton, type PopupHandle } from '../dialogs/popup'

interface ScanQuestion {
  title: string
  onScanned: (scanned: string) => void
  onClosed?: () => void
}

/** Opens a popup that asks for a scan. While it is open, scans go to `onScanned` and not to the screen. */
export function askForScan({ title, onScanned, onClosed }: ScanQuestion): PopupHandle {
  const stopListening = on('scannedModal', (scanned = '') => onScanned(scanned))
  scanner.suspendForModal()
  return showPopup({
    title,
    contents: [{ component: Icon, props: { name: 'itemLookup', size: 72 } }],
    buttons: [{ text: text('cancel').toUpperCase() }, ...(appScope.isBYOD ? [cameraScan()] : [])],
    onClosed() {
      stopListening()
      scanner.resume()
      onClosed?.()
    },
  })
}

/** The button that opens the camera of a personal device. The popup stays open. */
const cameraScan = (): PopupButton => ({
  text: text('simplyScan').toUpperCase(),
  onTap(event) {
    event.preventDefault()
    scanner.showCameraBarcodeScanner()
  },
})
