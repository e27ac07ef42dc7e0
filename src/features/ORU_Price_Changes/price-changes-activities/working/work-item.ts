/*
 * Picks the next step for a scanned item from its screen action code: a finished item is just
 * shown, one with the code for printing is activated, and the rest go on to a count. An activation
 * runs under the loading overlay, and its end decides what the associate is told. Both ways of
 * opening a popup share one handle, so that a new popup replaces the one before.
 */
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { $oruLoading } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { report } from '@/kit/ask-back-end'
import type { PopupHandle } from '@/kit/dialogs/popup'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { rememberBatch } from '../../services/business-services/last-batch'
import {
  COMPLETED,
  isActive,
  PriceChangesActivitiesBusinessService,
  type ItemExceptionDetails,
} from '../../services/business-services/price-changes-activities.business-service'
import { NO_LABEL, priceLabel } from '../../services/business-services/price-changes-label.business-service'
import { tell, tellFailure } from '../../services/telling'
import ActivatedItem from './activated-item.vue'
import { requestCount } from './count-item'
import { stops, tellGone, tellWhyStopped } from './why-stopped'

/** Starts the next step for a scanned item: a count, or the activation. */
export async function workItemException(item: ItemExceptionDetails) {
  if (item.screenActionCode === COMPLETED) return void show(item, 'noPriceChangeWaitsHere')
  if (item.screenActionCode === 'PRT') return activate(item)
  await requestCount(item)
}

async function activate(item: ItemExceptionDetails) {
  // Taken before the first wait, so that it can tell later whether the associate has left the
  // screen while the activation ran.
  const isLeft = screens.whetherLeft()
  const title = () => text('activatingException')
  const call = PriceChangesActivitiesBusinessService.activateException(item)
  const activation = await $oruLoading.during(call, { title, isChange: true })
  if (isActive(activation)) rememberBatch([item])
  if (activation.end === 'gone') return void tellGone([item])
  if (activation.end !== 'active')
    return stops(activation)
      ? tellWhyStopped(activation, item)
      : report(activation.failure, () => tellFailure('failedToActivateItem'))
  const isUnlabelled = priceLabel(item.retailGroupDescription).code === NO_LABEL
  // The price is looked up after the activation and just for unlabelled items whose screen is
  // still open. Without a price, the plain message below has to do.
  const retail = isUnlabelled && !isLeft() && (await newPriceOf(item))
  if (retail) await show({ ...item, retail }, 'thisItemHasBeenActivated')
  else tell('itemActivated')
}

/**
 * Without a label, the associate must see the new price on the screen. Until then, nobody else can take over the
 * device.
 */
async function newPriceOf({ upc }: ItemExceptionDetails) {
  const offering = ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc: Number(upc) })
  try {
    const { price } = await $oruLoading.during(offering, {
      title: () => text('gettingNewPrice'),
      isChange: true,
    })
    return price?.amount.value
  } catch {
    // The item is active by now, so a failed lookup must not look like a failed activation. The
    // caller gets undefined and tells of the activation without a price.
    return
  }
}

let shown: PopupHandle | undefined

function show(item: ItemExceptionDetails, title: TextKey) {
  // Scanning several items in a row would otherwise leave the popup of an earlier item open.
  shown?.close()
  shown = $kvTemplatePopup.show({
    title: text(title),
    content: { component: ActivatedItem, props: { item } },
    onlyOne: true,
  })
  return shown
}
