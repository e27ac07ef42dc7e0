/*
 * Lets the user choose how far a search for picks reaches around an item, then sends the request.
 * The popup and start share one reactive object: the component gets it as chosen, and the right
 * button reads its scope when tapped. A success toast or an error popup tells how the request
 * ended.
 */
import { reactive } from 'vue'
import { logged, succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { hasFlag } from '@/ORU_Mobile/landing-page/app-config'
import { ActivitiesServicePublic } from '@/ORU_SOAPClient/services/activities.service.public'
import { $kvTemplatePopup } from '@/ORU_Widgets_Components/components/template-popup/kv-template-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import type { StockedItem } from '@/ORU_Widgets_Components/widgets/item-inventory-card/stocked-item'
import PickOnDemand from './pick-on-demand.vue'

/** How much beside the item is to be picked. */
export type PickScope = 'division' | 'department' | 'category'

/** Has the back end look for picks, starting from an item. */
export const $pickOnDemandFlow = {
  start(item: StockedItem) {
    const chosen = reactive<{ scope: PickScope }>({ scope: 'category' })
    // Division comes first, and just with its flag on; category, the initial choice, is in the
    // list either way.
    const offered: PickScope[] = [
      ...(hasFlag('@UA-POD-DIV') ? (['division'] as const) : []),
      'department',
      'category',
    ]
    return $kvTemplatePopup.show({
      title: text('pickOnDemand'),
      content: { component: PickOnDemand, props: { offered, chosen } },
      holdsScans: true,
      takesKeys: true,
      rightTap: () => void askForPicks(item, chosen.scope),
    })
  },
}

async function askForPicks({ itemNbr, upc }: StockedItem, scope: PickScope) {
  // One of the three scope flags is true: 'department' sets departmentExceptions and leaves the
  // other two false. The choice field carries the translated word, so it varies with the language.
  const request = {
    itemNbr,
    gtin: upc,
    choice: text(scope),
    departmentExceptions: scope === 'department',
    categoryExceptions: scope === 'category',
    divisionExceptions: scope === 'division',
    featureOnlyExceptions: false,
    type: 'pick',
  }
  const change = logged('Item Information', ActivitiesServicePublic.OruExceptionsOnDemand, request)
  if (await succeeds(change, inPopup('errPickGeneration')))
    $kvToastr.success(text('pickOnDemandSubmit'), 5000)
}
