/*
 * Carries out the menu entries that put an item on feature, take it off, activate it or inactivate
 * it. A table gives each action its request, its texts and the event that follows, and one
 * function runs them all. That function sends the request, and after a success it broadcasts the
 * new state and shows a toast. After a refusal it has the item looked up again and picks the text
 * for the error code.
 */
import type { WrapperOptions } from '@/back-end/operation'
import { ItemLookupServices } from '@/back-end/operations/item-details'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import type { Operation } from '@/back-end/operations/logging'
import type { ServiceError } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'
import type { StockedItem } from '@/shared/items/item-inventory-card/stocked-item'
import { ACTIVE, INACTIVE } from './item-on-screen'

interface Act {
  change: Operation<WrapperOptions & { itemNbr: string }, unknown>
  done: TextKey
  failed: TextKey
  /**
   * The texts for the error codes inside a reply. The HTTP status of a failed request says nothing about the item.
   */
  refused?: Record<string, TextKey>
  /**
   * Runs after a success only. It passes the item number on because events reach every open
   * screen, and a screen must be able to tell whether its own item is meant.
   */
  tellScreens: (itemNbr: string) => void
}

/**
 * These codes mean the same for both status changes. The text for 405 depends on the direction, so
 * each action adds its own.
 */
const refusals = { 401: 'errorNotAuthorized', 403: 'errorTarvik' } as const

/** The actions, by the text key of their menu entry. */
const acts = {
  putItemOnFeature: {
    change: ItemLookupServicesPublic.AddItemToFeature,
    done: 'itemAddedOnFeature',
    failed: 'errorItemNotAddedToFeature',
    tellScreens: (itemNbr) => broadcast('itemFeatureChanged', true, itemNbr),
  },
  removeItemOnFeature: {
    change: ItemLookupServicesPublic.RemoveItemFromFeature,
    done: 'itemRemovedFromFeature',
    failed: 'errorItemNotRemovedFromFeature',
    tellScreens: (itemNbr) => broadcast('itemFeatureChanged', false, itemNbr),
  },
  setItemActive: {
    change: ItemLookupServices.AddItemActive,
    done: 'itemActivated',
    failed: 'errorItemNotActivated',
    refused: { ...refusals, 405: 'msgItemNotActivated' },
    tellScreens: (itemNbr) => broadcast('statusUpdated', ACTIVE, itemNbr),
  },
  setItemInactivate: {
    change: ItemLookupServices.RemoveItemInactivate,
    done: 'itemInactivated',
    failed: 'errorItemNotInactivated',
    refused: { ...refusals, 405: 'msgItemNotInactivated' },
    tellScreens: (itemNbr) => broadcast('statusUpdated', INACTIVE, itemNbr),
  },
} satisfies Record<string, Act>

/** A menu entry that changes the item at once, without a question. */
export const actOption = (name: keyof typeof acts, item: StockedItem): MenuOption => ({
  desc: text(name),
  // Nothing waits for the outcome here, since carryOut reports success and failure itself.
  onTap: () => void carryOut(acts[name], item),
})

async function carryOut(
  { change, done, failed, refused, tellScreens }: Act,
  { itemNbr, description }: StockedItem,
) {
  const lookAgain = () => broadcast('itemChanged', itemNbr)
  const whenRefused = (failure: unknown) => {
    // A colleague may have made the same change already.
    lookAgain()
    // For example, code 405 while activating gives msgItemNotActivated. A code without an entry,
    // such as 500, and actions without a table, such as the feature ones, give the general text.
    return refused?.[String((failure as ServiceError).errorCode)] ?? failed
  }
  const send = () => logged('Item Information', change, { itemNbr })
  // Without a confirmed success, no screen is told of a new state.
  if (!(await succeeds(repeatable(description), send, whenRefused, { lookAgain }))) return
  tellScreens(itemNbr)
  $kvToastr.success(text(done), 5000)
}
