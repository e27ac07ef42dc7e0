import { computed, reactive, ref } from 'vue'
import { toggled } from '@/core/formats/helpers'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { lastBatch } from '../services/business-services/last-batch'
import {
  labelFacts,
  NO_LABEL,
  priceLabel,
} from '../services/business-services/price-changes-label.business-service'
import { tellFailure } from '../services/telling'
import { reprintItems } from './working/reprint-items'

/** Lists the items that were activated last, so that their labels can be printed again. */
export function PriceChangesReprintController(screen: Screen<'price-changes-reprint'>) {
  const { retailGroup, items } = lastBatch() ?? { retailGroup: '', items: [] }
  const all = [...items.keys()]
  /** The indexes of the chosen items. */
  const chosen = ref<readonly number[]>(all)
  const isAll = computed(() => chosen.value.length === items.length)
  const offersAll = items.length > 1
  /** While all items are chosen, no single one is ticked. Tapping an item then chooses only that one. */
  const ticked = computed(() => (offersAll && isAll.value ? [] : chosen.value))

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
      return tellFailure('pleaseSelectALabelFormatBeforeReprinting', 3000)
    await reprintItems(items.filter((_, place) => chosen.value.includes(place)))
  }

  return reactive({
    items,
    labelFacts: computed(() => labelFacts(retailGroup)),
    offersAll,
    isAll,
    chooseAll: () => (chosen.value = all),
    isTicked: (place: number) => ticked.value.includes(place),
    tick: (place: number) => (chosen.value = toggled(ticked.value, place)),
    isNoneChosen: computed(() => !chosen.value.length),
    reprint,
  })
}
