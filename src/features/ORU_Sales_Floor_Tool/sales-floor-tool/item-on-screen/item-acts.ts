import type { WrapperOptions } from '@/back-end/operation'
import { ItemLookupServices } from '@/back-end/operations/item-details'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import type { Operation } from '@/back-end/operations/logging'
import type { ServiceError } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { logged, succeeds } from '@/kit/ask-back-end'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'
import { ACTIVE, INACTIVE } from './item-on-screen'

interface Act {
  change: Operation<WrapperOptions & { itemNbr: string }, unknown>
  done: TextKey
  failed: TextKey
  /** What the codes in a reply mean. The status of a call that failed on its way says nothing of the item. */
  refused?: Record<string, TextKey>
  tellScreens: (itemNbr: string) => void
}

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
  onTap: () => void carryOut(acts[name], itemNbr),
})

async function carryOut({ change, done, failed, refused, tellScreens }: Act, itemNbr: string) {
  const tell = (key: TextKey) => $kvToastr.success(text(key), 5000)
  const reasonOf = ({ errorCode }: ServiceError) => refused?.[String(errorCode)] ?? failed
  const isDone = await succeeds(logged('Item Information', change, { itemNbr }), (failure) =>
    tell(reasonOf(failure as ServiceError)),
  )
  if (!isDone) return
  tellScreens(itemNbr)
  tell(done)
}
