import { computed, reactive, toRef, toRefs, watch } from 'vue'
import { labelsIn } from '@/back-end/adapters/printer'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { useLinkedPrinter } from './asking-for-a-printer/linked-printer'
import { getCurrentSettings, offeredPrinter, offerPrinter } from './printing-labels/printer-settings'
import { usePlaces } from './setting-up/choose-places'
import { labelContexts } from './setting-up/label-contexts'
import type { LabelContext } from './setting-up/show-setup'

/** The screen that links a printer and chooses a label type. The settings change only when the associate confirms. */
export function PrinterSetupController(screen: Screen<'printer-setup'>) {
  const { labelId: id = '', itemInfo } = screen.params
  const context = screen.params.labelContext as LabelContext
  const { labels, work, print, isPrintedNext, note } = labelContexts[context]
  const settings = getCurrentSettings()

  screen.header(() => ({
    title: text(screens.behind?.state === 'backroomToolStart' ? 'printerSetupText' : 'printLabel'),
    menu: false,
  }))

  const chosen = reactive({
    printer: offeredPrinter(),
    autoPrint: settings.autoPrint,
    labelType: work && settings.labels[work]?.code,
  })
  const printer = useLinkedPrinter(screen, { printer: toRef(chosen, 'printer') })
  // Remembered for the next visit, even if the associate leaves without printing.
  watch(printer, offerPrinter)

  const formats = useAnswer(screen, {
    ask: () => logged('Printing', PrinterServicesPublic.GetLabelFormats, { itemNbr: id }),
    whenFailed() {
      void screens.back()
      return 'signLabelErrorMsg'
    },
  })
  if (!labels) void formats.ask()
  const labelTypes = computed(() => labels?.() ?? (formats.answer ? labelsIn(formats.answer) : []))
  const label = computed(
    () => labelTypes.value.find(({ code }) => code === chosen.labelType) ?? labelTypes.value[0],
  )

  // Types that are fixed, such as out-of-stock labels, need no places on the shelf.
  const places = usePlaces(screen, () => (labels ? undefined : label.value?.code))

  let isSettled = false

  async function settle() {
    if (isSettled || !label.value) return
    Object.assign(settings, { printer: chosen.printer, autoPrint: chosen.autoPrint })
    if (work) settings.labels[work] = label.value
    const choice = { id, label: label.value, places: places.chosen, itemInfo: itemInfo ?? undefined }
    note?.(choice)
    isSettled = true
    // The setup closes first, because questions before the print must show on the screen that wants the label.
    await screens.back()
    if (print) void $oruLoading.during(print(choice), { canCancel: false })
    else if (work && settings.autoPrint) $kvToastr.success(text('autoPrintEnabled'), 5000)
  }

  screen.onDestroyed(() => {
    // Opening the setup has switched auto print on. It goes off again if the associate doesn't complete the setup.
    if (context === 'setup' && !isSettled) settings.autoPrint = false
  })

  return {
    ...toRefs(chosen),
    labelTypes,
    labelType: computed({
      get: () => label.value?.code,
      set: (code) => (chosen.labelType = code),
    }),
    places,
    offersAutoPrint: computed(() => work === 'items' && screens.behind?.state === 'item-lookup'),
    prints: !!print || !!isPrintedNext,
    hasNoLabel: computed(() => !!formats.answer && !label.value),
    canSettle: computed(
      () => !!chosen.printer && !!label.value && (!places.offered.length || !!places.chosen.length),
    ),
    settle,
    cancel: () => void screens.back(),
  }
}
