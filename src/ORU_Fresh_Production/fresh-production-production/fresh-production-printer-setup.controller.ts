/*
 * Lets the associate pick a scale from the configured ones, by tapping or by scanning, and
 * remembers it in the app cache. A scan changes only `selected`; the choice is kept once
 * `setPrinter` runs.
 */
import { ref } from 'vue'
import { appCache } from '@/ORU_Mobile/core/app-cache'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { settings } from '@/settings'
import { tell } from '../planned/telling'

/** The scale that the associate works with. Orders go to the first one all the same. */
export function FreshProductionPrinterSetupController(screen: Screen) {
  // The hardware address doubles as the description, which is why a scanned label can be compared
  // with it directly.
  const printers = settings.scalePrinters.map(({ macAddress }) => ({ description: macAddress }))
  const selected = ref(appCache().get<string>('selectedScalePrinter'))

  screen.header(() => ({ title: text('printerSetup') }))
  screen.on('scanned', (scanned) => {
    if (printers.some(({ description }) => description === scanned)) selected.value = scanned
    else tell('couldNotFindMatchingScale')
  })

  function setPrinter() {
    // With nothing chosen the cache stays as it was and the screen stays open.
    if (!selected.value) return $kvToastr.success(text('noScalePrinterSelected'))
    appCache().add('selectedScalePrinter', selected.value)
    void screens.back()
  }

  return { printers, selected, setPrinter }
}
