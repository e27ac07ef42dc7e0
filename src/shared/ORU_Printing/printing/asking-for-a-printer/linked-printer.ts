import { toRef, type Ref } from 'vue'
import { $audio } from '@/core/device/audio'
import { scannedLabel } from '@/core/device/scanner'
import type { Screen } from '@/core/screens/screen'
import { getCurrentSettings } from '../printing-labels/printer-settings'

interface LinkedPrinter {
  /** The field that holds the printer. The default is the printer in the associate's settings. */
  printer?: Ref<string>
  /** Tells whether the screen takes a printer at the moment. */
  isWanted?: () => boolean
}

/**
 * Links the printer that the associate scans on a screen. Returns the field, in which the printer can also be typed.
 */
export function useLinkedPrinter(
  screen: Screen,
  { printer = toRef(getCurrentSettings(), 'printer'), isWanted = () => true }: LinkedPrinter = {},
): Ref<string> {
  const link = printersOnly((scanned) => (printer.value = scanned))
  screen.on('scanned', (scanned) => {
    if (isWanted()) link(scanned)
  })
  return printer
}

/** A listener for scans that calls `link` with a printer. Any other label gets the error sound. */
export const printersOnly =
  (link: (printer: string) => void) =>
  (scanned = '') => {
    if (isPrinter(scanned)) link(scanned)
    else $audio.error()
  }

const MAC_ADDRESS = /^([\da-f]{2}[:.-]?){5}[\da-f]{2}$/i

/**
 * A printer's label holds its MAC address. If that has no letters, it looks like the number of an item. The type of
 * the scanned label tells them apart, and so does the check digit, which the value of a scan lacks.
 */
function isPrinter(scanned: string) {
  const { value, type } = scannedLabel() ?? { value: scanned, type: '' }
  return MAC_ADDRESS.test(value) && !/UPC|EAN/.test(type)
}
