import { computed, reactive, shallowRef, toRefs } from 'vue'
import type { LabelFormatEntry, TallisLabelFormats } from '@/back-end/adapters/printer'
import { PrinterServicesPublic, type SignItem } from '@/back-end/operations/printer'
import { wasCancelled } from '@/back-end/service-error'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { useLinkedPrinter } from './asking-for-a-printer/linked-printer'
import { printSigns } from './printing-labels/print-signs'
import { getCurrentSettings } from './printing-labels/printer-settings'

/** Prints the signs of an item, or adds them to the queue of signs that are printed together. */
export function PrintSignsController(screen: Screen<'print-signs'>) {
  const settings = getCurrentSettings()
  const { itemNbr, upc, description } = screen.params.item!

  const chosen = reactive({
    kind: 'laser' as 'laser' | 'portable',
    /** The sign goes to the queue instead of the printer. Only the laser printer has a queue. */
    isBatch: false,
    qty: 1 as ShownQuantity | undefined,
  })

  screen.header(() => ({ title: text('printSignsText'), menu: false }))
  const printer = useLinkedPrinter(screen, { isWanted: () => chosen.kind === 'portable' })

  const formats = useAnswer(screen, {
    ask: () => logged('Printing', PrinterServicesPublic.GetLabelFormats, { itemNbr }),
    whenFailed(failure) {
      void screens.back()
      if (!wasCancelled(failure)) $kvToastr.error(text('signLabelErrorMsg') + itemNbr, 5000)
    },
  })
  void formats.ask()
  const signTypes = computed((): LabelFormatEntry[] => {
    const answer = formats.answer as TallisLabelFormats | undefined
    return answer?.[chosen.kind] ?? []
  })

  /**
   * The sign type that the associate has chosen. It only counts while the chosen printer offers it, and is chosen
   * again when the associate returns to that printer.
   */
  const wanted = shallowRef<LabelFormatEntry>()
  const signType = computed(() => signTypes.value.find((type) => type === wanted.value))

  function choosePrinter(kind: 'laser' | 'portable') {
    chosen.kind = kind
    if (kind === 'laser') return
    chosen.isBatch = false
    // The portable printer shows no field in which the quantity could still be entered.
    if (!quantityOf(chosen.qty)) chosen.qty = 1
  }

  /** The sign as it was entered. If something is missing, the associate is told and the result is undefined. */
  function signToPrint(): SignItem | undefined {
    if (tellRefusedEntry(screen)) return
    const qty = quantityOf(chosen.qty) ?? 0
    if (qty < 1) return void $kvToastr.error(text('errQuantityInvalid'), 5000)
    const missing = whatIsMissing()
    if (missing) return void $kvBasicPopup.show({ title: text('printSignsText'), msg: text(missing) })
    const { code, description: desc } = signType.value!
    return { itemNbr, itemUPC: String(upc), itemDesc: description, signType: { code, desc }, qty }
  }

  function whatIsMissing() {
    if (chosen.kind === 'laser') return signType.value ? undefined : 'signSetup'
    if (!settings.printer) return signType.value ? 'enterPrinter' : 'printerLabelSetup'
    return signType.value ? undefined : 'labelSetup'
  }

  async function print() {
    const sign = signToPrint()
    if (!sign) return
    if (!(await printSigns([sign], chosen.kind === 'laser' ? undefined : settings.printer))) return
    tell('labelPrinted')
    if (screen.inFront) void screens.back()
  }

  function save() {
    const sign = signToPrint()
    if (!sign) return
    settings.printBatchQue.push(sign)
    tell('signBatchSuccessMsg')
    void screens.back()
  }

  return {
    ...toRefs(chosen),
    printer,
    signTypes,
    signType,
    hasNoSign: computed(() => !!formats.answer && !signTypes.value.length),
    choosePrinter,
    chooseSign: (type: LabelFormatEntry) => (wanted.value = type),
    print,
    save,
    cancel: () => void screens.back(),
  }
}

const tell = (key: TextKey) => $kvToastr.success(text(key), 5000)
