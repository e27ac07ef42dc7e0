/*
 * Shows, edits and prints the queue `printBatchQue`, which lives in the shared printer settings.
 * The list, the sum and the groups are computed from it, so a removal reaches all three. Printing
 * checks the whole queue before anything is sent, and the signs leave it after a successful print.
 */
import { computed } from 'vue'
import type { SignItem } from '@/back-end/operations/printer'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { tellRefusedEntry, whyNoQuantity } from '@/kit/quantity/refused-entry'
import { printSigns } from './printing-labels/print-signs'
import { getCurrentSettings } from './printing-labels/printer-settings'

const MOST_OF_A_SIGN = 100
const TOAST_MS = 5000

/** The signs that wait for the laser printer, grouped by type. Changed quantities stay when the associate leaves. */
export function BatchQueueController(screen: Screen<'batch-queue'>) {
  const settings = getCurrentSettings()

  const signs = computed(() => settings.printBatchQue)
  // An emptied field holds NaN, which would make the whole sum NaN. Quantities of 3, NaN and 2
  // count as 5.
  const printQty = computed(() => signs.value.reduce((sum, { qty }) => sum + (qty || 0), 0))
  const groups = computed(() => {
    const types = [...new Set(signs.value.map(({ signType }) => signType.desc))]
    return types.map((type) => ({
      type,
      signs: signs.value.filter(({ signType }) => signType.desc === type),
    }))
  })

  screen.header(() => ({ title: text('batchText'), menu: false }))

  function remove(gone: readonly SignItem[]) {
    settings.printBatchQue = settings.printBatchQue.filter((sign) => !gone.includes(sign))
  }

  async function printAll() {
    // A copy, so that `remove` later takes out exactly the signs that were sent, even if the queue
    // changes during the await.
    const printed = [...signs.value]
    if (!printed.length) return refuse('signBatchNoQtyMsg')
    if (tellRefusedEntry(screen)) return
    // The negated range also catches an emptied field, since NaN fails both comparisons. 1 and 100
    // pass, 0 and 101 are refused.
    const wrong = printed.find(({ qty }) => !(qty >= 1 && qty <= MOST_OF_A_SIGN))
    if (wrong) return refuse('errInvalidQtyPrintSigns', whyNoQuantity(wrong.qty, { limit: MOST_OF_A_SIGN }))
    if (!(await printSigns(printed))) return
    remove(printed)
    $kvToastr.success(text('printSuccessText'), TOAST_MS)
    if (screen.inFront) void screens.back()
  }

  return {
    signs,
    printQty,
    groups,
    /** NaN stands for an emptied field. */
    setQuantity: (sign: SignItem, quantity = NaN) => (sign.qty = quantity),
    remove: (sign: SignItem) => remove([sign]),
    printAll,
    cancel: () => void screens.back(),
  }
}

const refuse = (key: TextKey, why = '') =>
  $kvToastr.error([text(key), why].filter(Boolean).join('\n'), TOAST_MS)
