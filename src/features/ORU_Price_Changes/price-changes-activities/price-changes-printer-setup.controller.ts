import { computed } from 'vue'
import { labelsIn } from '@/back-end/adapters/printer'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { useLinkedPrinter } from '@/shared/ORU_Printing/printing/asking-for-a-printer/linked-printer'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { labelChoice, NO_LABEL } from '../services/business-services/price-changes-label.business-service'
import { tellFailure } from '../services/telling'

/** Links a printer, and chooses the label for the new prices of a retail group. Each change is saved at once. */
export function PriceChangesPrinterSetupController(screen: Screen<'price-changes-printer-setup'>) {
  const { retailGroupDescription, whenSettled } = screen.params
  const settings = $printerSetup.getCurrentSettings()
  const choice = labelChoice()
  const { printer, labelType, description } = settings
  const { isNone } = choice

  /** Weighed packages have only one kind of label, so there is none to choose. */
  const asksForPrinterOnly = retailGroupDescription === text('variableMeatLabel')

  const formats = useAnswer(screen, {
    ask: () => logged('Price Changes', PrinterServicesPublic.GetLabelFormats, {}),
    whyFailed: 'failedToLoadLabelFormats',
  })
  if (asksForPrinterOnly)
    screen.onEntered(() => $kvToastr.info(text('pleaseLoadVariableMeatLabelsBeforeContinuing'), 4000))
  else void formats.ask()

  const labelTypes = computed(() => (formats.answer ? labelsIn(formats.answer) : []))

  screen.header(() => ({ title: text('printerSetupText') }))

  function settle() {
    if (asksForPrinterOnly) {
      if (!settings.printer) return tellFailure('pleaseLinkeAPrinterOrPressCancel', 4500)
    } else if (!choice.isNone) {
      if (!settings.labelType) return tellFailure('pleaseSelectALabelFormatOrPressCancel', 3000)
      if (!settings.printer) return tellFailure('pleaseLinkAPrinterSelectNoLabelorPressCancel', 4500)
    }
    $printerSetup.setCurrentSettings({ printer: settings.printer })
    whenSettled?.()
    void screens.back()
  }

  function cancel() {
    Object.assign(settings, { printer, labelType, description })
    choice.isNone = isNone
    void screens.back()
  }

  return {
    asksForPrinterOnly,
    labelHeading:
      retailGroupDescription === undefined
        ? text('selectALabelFormat')
        : `${text('selectALabelFormatFor')} ${retailGroupDescription}`,
    printer: useLinkedPrinter(screen),
    formats,
    labels: computed(() => [
      { value: NO_LABEL, name: text('noLabel') },
      ...labelTypes.value.map(({ code, description }) => ({ value: code, name: description })),
    ]),
    chosen: computed({
      get: () => (choice.isNone ? NO_LABEL : settings.labelType),
      set(code) {
        choice.isNone = code === NO_LABEL
        const label = labelTypes.value.find((type) => type.code === code)
        if (label) Object.assign(settings, { labelType: code, description: label.description })
      },
    }),
    settle,
    cancel,
  }
}
