/*
 * Offers the scales from the settings by their address and takes a scanned address as a choice
 * too. The choice stays on this screen until `setPrinter` puts it into the app cache, so leaving
 * earlier changes nothing.
 */
import { ref } from 'vue'
import { appCache } from '@/core/app-cache'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { settings } from '@/core/settings'
import { text } from '@/core/text'
import { refuse } from '../planned/telling'

/** Lets the associate choose a scale. The choice is only stored: orders always go to the first scale. */
export function FreshProductionPrinterSetupController(screen: Screen) {
  const printers = settings.scalePrinters.map(({ macAddress }) => ({ description: macAddress }))
  const selected = ref(appCache().get<string>('selectedScalePrinter'))

  screen.header(() => ({ title: text('printerSetup') }))
  screen.on('scanned', (scanned) => {
    // Only an exact match counts. After any other scan the former choice stays.
    if (printers.some(({ description }) => description === scanned)) selected.value = scanned
    else {
      $audio.error()
      refuse('couldNotFindMatchingScale')
    }
  })

  function setPrinter() {
    if (!selected.value) return $kvToastr.error(text('noScalePrinterSelected'))
    appCache().add('selectedScalePrinter', selected.value)
    void screens.back()
  }

  return { printers, selected, setPrinter }
}
