/*
 * Offers the last activated batch for reprinting, with all items chosen at first. Items are known
 * by their index in the batch, and both the ticks and the reprint work on those indexes. Nothing
 * is printed while a chosen item's retail group has no label, and the printer setup opens for a
 * group that lacks one.
 */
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
  const items = lastBatch()
  const retailGroups = [...new Set(items.map(({ retailGroupDescription }) => retailGroupDescription))]
  const needsLabel = (retailGroup: string) => ['', NO_LABEL].includes(priceLabel(retailGroup).code)
  const all = [...items.keys()]
  /** The indexes of the chosen items. */
  const chosen = ref<readonly number[]>(all)
  // Comparing lengths is enough, as the chosen indexes are distinct and all come from this batch.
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
        // The first group without a label comes first. If all have one, the first group of the
        // batch is opened.
        onTap: () =>
          void $stateLoader.go('price-changes-printer-setup', {
            retailGroupDescription: retailGroups.find(needsLabel) ?? retailGroups[0],
          }),
      },
    ],
  }))

  async function reprint() {
    const wanted = items.filter((_, place) => chosen.value.includes(place))
    // One item without a label holds back the whole reprint, so no batch is left half printed for
    // that reason.
    if (wanted.some(({ retailGroupDescription }) => needsLabel(retailGroupDescription)))
      return tellFailure('pleaseSelectALabelFormatBeforeReprinting', 3000)
    await reprintItems(wanted)
  }

  return reactive({
    items,
    labelFacts: computed(() => retailGroups.map(labelFacts)),
    offersAll,
    isAll,
    chooseAll: () => (chosen.value = all),
    isTicked: (place: number) => ticked.value.includes(place),
    // This starts from the shown ticks, not from the chosen indexes. With items 0 to 2 all chosen,
    // none is ticked, so tapping 1 gives [1] and not [0, 2].
    tick: (place: number) => (chosen.value = toggled(ticked.value, place)),
    isNoneChosen: computed(() => !chosen.value.length),
    reprint,
  })
}
