/*
 * Starts with every item of the last batch chosen and prints the labels of the chosen ones again,
 * one after another. The set `chosen` is the one state behind the ticks, the choice of all and the
 * reprint.
 */
import { computed, reactive, ref } from 'vue'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { lastBatch, type ActivatedItem } from '../services/business-services/last-batch'
import { NO_LABEL, priceLabel } from '../services/business-services/price-changes-label.business-service'
import { tell } from '../services/telling'
import { reprintItem } from './working/reprint-item'

/** The items that were activated last, to print their labels again. */
export function PriceChangesReprintController(screen: Screen<'price-changes-reprint'>) {
  const { retailGroup, items } = lastBatch() ?? { retailGroup: '', items: [] }
  const chosen = ref(new Set(items))
  // This also holds for an empty batch, where 0 equals 0.
  const isAll = computed(() => chosen.value.size === items.length)
  const offersAll = items.length > 1

  screen.header(() => ({
    title: text('reprintLabels'),
    actions: [
      {
        label: text('printerSetupText'),
        icon: 'print',
        onTap: () => void $stateLoader.go('price-changes-printer-setup'),
      },
    ],
  }))

  /** While all are chosen, the first tap means this one alone. */
  function toggle(item: ActivatedItem) {
    if (offersAll && isAll.value) chosen.value.clear()
    // `delete` tells whether the item was there, so this line takes it out or puts it in. With A,
    // B and C all chosen, a tap on B leaves B alone, and a second tap on B leaves none.
    if (!chosen.value.delete(item)) chosen.value.add(item)
  }

  async function reprint() {
    if (['', NO_LABEL].includes(priceLabel().labelType))
      return tell('pleaseSelectALabelFormatBeforeReprinting', 3000)
    // Filtering `items` keeps the order of the batch, where the set would give the order of the
    // taps. The selection is made once, so taps during printing do not change this run, and giving
    // up on one label drops the rest.
    for (const item of items.filter((item) => chosen.value.has(item))) {
      const { isGivenUp } = await reprintItem(item)
      if (isGivenUp) return
    }
  }

  return reactive({
    retailGroup,
    items,
    labelFormat: computed(() => priceLabel().description),
    offersAll,
    isAll,
    chooseAll: () => (chosen.value = new Set(items)),
    // While all are chosen, the single items show no tick. A batch of one offers no choice of all,
    // so its item does show one.
    isTicked: (item: ActivatedItem) => chosen.value.has(item) && !(offersAll && isAll.value),
    toggle,
    reprint,
  })
}
