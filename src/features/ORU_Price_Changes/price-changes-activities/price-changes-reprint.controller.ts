import { computed, reactive, ref } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { lastBatch } from '../services/business-services/last-batch'
import { NO_LABEL, priceLabel } from '../services/business-services/price-changes-label.business-service'
import { tell } from '../services/telling'
import { reprintItem } from './working/reprint-item'

/** The items that were activated last, to print their labels again. */
export function PriceChangesReprintController(screen: Screen<'price-changes-reprint'>) {
  const { retailGroup, items } = lastBatch() ?? { retailGroup: '', items: [] }
  /** By their places in the list. */
  const chosen = ref(new Set(items.keys()))
  const isAll = computed(() => chosen.value.size === items.length)
  const offersAll = items.length > 1
  /** While all are chosen, no single one is ticked: the first tap means this one alone. */
  const ticked = computed({
    get: () => (offersAll && isAll.value ? new Set<number>() : chosen.value),
    set: (places) => (chosen.value = places),
  })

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

  async function reprint() {
    if (['', NO_LABEL].includes(priceLabel().labelType))
      return tell('pleaseSelectALabelFormatBeforeReprinting', 3000)
    for (const item of items.filter((_, place) => chosen.value.has(place))) {
      const { isGivenUp } = await reprintItem(item)
      if (isGivenUp || !screen.inFront) return
    }
  }

  return reactive({
    retailGroup,
    items,
    labelFormat: computed(() => priceLabel().description),
    offersAll,
    isAll,
    chooseAll: () => (chosen.value = new Set(items.keys())),
    ticked,
    isNoneChosen: computed(() => !chosen.value.size),
    reprint,
  })
}
