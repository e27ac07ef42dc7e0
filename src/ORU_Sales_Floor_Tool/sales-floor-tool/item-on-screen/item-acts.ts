/*
 * Turns a table of item changes into menu entries that act on a tap. A tap hands its entry of the
 * table to carryOut, which makes the logged call, then either tells why it failed or informs the
 * other screens and confirms. A new change needs only an entry in the table, as long as its
 * operation takes an item number.
 */
import { logged, succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { broadcast } from '@/ORU_Mobile/core/events'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import type { WrapperOptions } from '@/ORU_SOAPClient/operation'
import type { ServiceError } from '@/ORU_SOAPClient/service-error'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import type { Operation } from '@/ORU_SOAPClient/services/logging.service.public'
import type { MenuOption } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { ItemLookupServices } from '../../services/itemLookup.service'
import { ACTIVE, INACTIVE } from './item-on-screen'

interface Act {
  change: Operation<WrapperOptions & { itemNbr: string }, unknown>
  done: TextKey
  failed: TextKey
  /** What the codes in a reply mean. The status of a call that failed on its way says nothing of the item. */
  refused?: Record<string, TextKey>
  tellScreens: (itemNbr: string) => void
}

/**
 * Shared by the two status changes, which each add their own text for 405.
 */
const refusals = { 401: 'errorNotAuthorized', 403: 'errorTarvik' } as const

/** By the text of their entry in the menu. */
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

/** A change of the item at once, without a question. */
export const actOption = (name: keyof typeof acts, itemNbr: string): MenuOption => ({
  desc: text(name),
  // The item number is fixed when the menu is built, so a later change of the item on screen does
  // not redirect the tap.
  onTap: () => void carryOut(acts[name], itemNbr),
})

async function carryOut({ change, done, failed, refused, tellScreens }: Act, itemNbr: string) {
  const tell = (key: TextKey) => $kvToastr.success(text(key), 5000)
  // Code 405 on setItemActive gives "msgItemNotActivated", while a code not in the table, or an
  // act without a table, falls back to the general text in failed.
  const reasonOf = ({ errorCode }: ServiceError) => refused?.[String(errorCode)] ?? failed
  const isDone = await succeeds(logged('Item Information', change, { itemNbr }), (failure) =>
    tell(reasonOf(failure as ServiceError)),
  )
  if (!isDone) return
  // Reached only after the store has confirmed, so other screens do not show a change that failed.
  tellScreens(itemNbr)
  tell(done)
}
