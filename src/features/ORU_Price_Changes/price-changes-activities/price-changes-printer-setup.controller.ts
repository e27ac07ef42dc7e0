/*
 * Edits a copy of the offered printer and label, and stores it when the associate goes on or
 * leaves with changes. "Next" checks the choice first, stores it and tells the caller that it was
 * settled. "Back" stores changes without that signal, and "Cancel" stores nothing.
 */
import { computed, reactive, toRef, toRefs } from 'vue'
import { labelsIn } from '@/back-end/adapters/printer'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { useLinkedPrinter } from '@/shared/ORU_Printing/printing/asking-for-a-printer/linked-printer'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import {
  labelToOffer,
  NO_LABEL,
  setUpPrinter,
} from '../services/business-services/price-changes-label.business-service'
import { tellFailure } from '../services/telling'

/** Links a printer, and chooses the label for the new prices of a retail group. */
export function PriceChangesPrinterSetupController(screen: Screen<'price-changes-printer-setup'>) {
  const { retailGroupDescription, whenSettled } = screen.params
  const retailGroup = retailGroupDescription ?? ''

  /** Weighed packages have only one kind of label, so there is none to choose. */
  const asksForPrinterOnly = retailGroup === text('variableMeatLabel')

  const offered = labelToOffer(retailGroup)
  // The offer itself stays as it was, because goBack compares the choice with it to find changes.
  const chosen = reactive({ printer: offered.printer, code: offered.code })
  useLinkedPrinter(screen, { printer: toRef(chosen, 'printer') })

  const formats = useAnswer(screen, {
    ask: () => logged('Price Changes', PrinterServicesPublic.GetLabelFormats, {}),
    whyFailed: 'failedToLoadLabelFormats',
  })
  if (asksForPrinterOnly)
    screen.onEntered(() => $kvToastr.info(text('pleaseLoadVariableMeatLabelsBeforeContinuing'), 4000))
  else void formats.ask()

  // Until the formats arrive, the label offered at first is listed, so it can be kept without
  // waiting. An empty code or "no label" is left out, as the list already starts with "no label".
  const known = [offered].filter(({ code }) => code && code !== NO_LABEL)
  const labels = computed(() => [
    { code: NO_LABEL, description: text('noLabel') },
    ...(formats.answer ? labelsIn(formats.answer) : known),
  ])
  // This is undefined if the chosen code is not in the list, for example when the loaded formats
  // lack the offered one.
  const label = computed(() => labels.value.find(({ code }) => code === chosen.code))

  screen.header(() => ({ title: text('printerSetupText'), back: goBack }))

  function settle() {
    if (asksForPrinterOnly) {
      if (!chosen.printer) return tellFailure('pleaseLinkeAPrinterOrPressCancel', 4500)
    } else {
      if (!label.value) return tellFailure('pleaseSelectALabelFormatOrPressCancel', 3000)
      // Only "no label" can do without a printer.
      if (!chosen.printer && chosen.code !== NO_LABEL)
        return tellFailure('pleaseLinkAPrinterSelectNoLabelorPressCancel', 4500)
    }
    // The order matters: a list that waits for this setup checks the stored label and the signal
    // as soon as it is entered again.
    keep()
    whenSettled?.()
    void screens.back()
  }

  /** Changes are kept even without "Next". */
  function goBack() {
    // A scanned item that waits for this setup is not activated this way, since whenSettled is not
    // called.
    if (chosen.printer !== offered.printer || chosen.code !== offered.code) keep()
    void screens.back()
  }

  // Without a known label only the printer is stored, so an unlisted code is not kept.
  function keep() {
    if (label.value && !asksForPrinterOnly) setUpPrinter(retailGroup, chosen.printer, label.value)
    else $printerSetup.setCurrentSettings({ printer: chosen.printer })
  }

  return {
    ...toRefs(chosen),
    asksForPrinterOnly,
    labelHeading:
      retailGroupDescription === undefined
        ? text('selectALabelFormat')
        : `${text('selectALabelFormatFor')} ${retailGroupDescription}`,
    formats,
    labels: computed(() => labels.value.map(({ code, description }) => ({ value: code, name: description }))),
    settle,
    cancel: () => void screens.back(),
  }
}
