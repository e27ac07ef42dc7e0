import { toRef, type Ref } from 'vue'
import { $audio } from '@/core/device/audio'
import { scannedLabel } from '@/core/device/scanner'
import type { Screen } from '@/core/screens/screen'
import { getCurrentSettings } from '../printing-labels/printer-settings'

interface LinkedPrinter {
  /** Where the screen keeps it, unless it is the associate's own. */
  printer?: Ref<string>
  /** Whether the screen has a use for one just now. */
  isWanted?: () => boolean
}

/** The printer in a screen's field, which is typed there or scanned. */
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

/** Hears scans for whoever links a printer. Whatever else is scanned gets the error sound. */
export const printersOnly =
  (link: (printer: string) => void) =>
  (scanned = '') => {
    if (isPrinter(scanned)) link(scanned)
    else $audio.error()
  }

const MAC_ADDRESS = /^([\da-f]{2}[:.-]?){5}[\da-f]{2}$/i

/**
 * A printer's label holds its MAC address. One without letters looks like an item's number, and only the label tells
 * them apart: by its type, or by the check digit that the scanned value lacks.
 */
function isPrinter(scanned: string) {
  const { value, type } = scannedLabel() ?? { value: scanned, type: '' }
  return MAC_ADDRESS.test(value) && !/UPC|EAN/.test(type)
}
