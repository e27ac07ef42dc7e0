/*
 * Lets an associate choose how wide a group of items to check, then sends the request for picks.
 * The popup and the flow share one reactive object, so the confirming tap reads the scope chosen
 * last. A failure is told in a popup, and a repeat runs the same request with the same item and
 * scope.
 */
import { reactive } from 'vue'
import { ActivitiesServicePublic } from '@/back-end/operations/activities'
import { hasFlag } from '@/core/app-config'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { inPopup } from '@/kit/telling'
import type { StockedItem } from '@/shared/items/item-inventory-card/stocked-item'
import PickOnDemand from './pick-on-demand.vue'

/** The group of items that is checked together with the chosen item. */
export type PickScope = 'division' | 'department' | 'category'

/** Asks the back end to check which items need a pick, starting from one item. */
export const $pickOnDemandFlow = {
  start(item: StockedItem) {
    const chosen = reactive<{ scope: PickScope }>({ scope: 'category' })
    // Division needs its flag. Category, the preselected scope, is offered regardless, so the
    // initial choice is always in the list.
    const offered: PickScope[] = [
      ...(hasFlag('@UA-POD-DIV') ? (['division'] as const) : []),
      'department',
      'category',
    ]
    return $kvTemplatePopup.show({
      title: text('pickOnDemand'),
      content: { component: PickOnDemand, props: { offered, chosen } },
      holdsScans: true,
      rightTap: () => void askForPicks(item, chosen.scope),
    })
  },
}

async function askForPicks(item: StockedItem, scope: PickScope) {
  const { itemNbr, upc } = item
  // Exactly one of the three scope switches is true: for 'department', departmentExceptions is
  // true and the other two are false.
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
  const change = () => logged('Item Information', ActivitiesServicePublic.OruExceptionsOnDemand, request)
  const words = repeatable(text('pickOnDemand'), () => void askForPicks(item, scope))
  if (await succeeds(words, change, inPopup('errPickGeneration')))
    $kvToastr.success(text('pickOnDemandSubmit'), 5000)
}
