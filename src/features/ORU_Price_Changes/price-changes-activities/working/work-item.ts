import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { wasUnanswered } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { user } from '@/core/user'
import type { PopupHandle } from '@/kit/dialogs/popup'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { rememberBatch } from '../../services/business-services/last-batch'
import {
  COMPLETED,
  PriceChangesActivitiesBusinessService,
  type ItemExceptionDetails,
} from '../../services/business-services/price-changes-activities.business-service'
import { labelChoice } from '../../services/business-services/price-changes-label.business-service'
import { tell, tellFailure } from '../../services/telling'
import ActivatedItem from './activated-item.vue'
import { requestCount } from './count-item'
import { whyStopped } from './why-stopped'

/** Does what comes first for a scanned item: a count, or the activation. */
export async function workItemException(item: ItemExceptionDetails) {
  if (item.screenActionCode === COMPLETED) return void showActivated(item)
  if (item.screenActionCode === 'PRT') return activate(item)
  await requestCount(item)
}

async function activate(item: ItemExceptionDetails) {
  try {
    const activation = PriceChangesActivitiesBusinessService.activateException(item)
    await $oruLoading.during(activation, { title: () => text('activatingException') })
  } catch (failure) {
    const reason = whyStopped(failure)
    if (!reason && wasUnanswered(failure)) return tellFailure('activationNotConfirmed', 8000)
    return tellFailure(reason ?? 'failedToActivateItem')
  }
  rememberBatch({ retailGroup: item.retailGroupDescription, items: [item] })
  const retail = labelChoice().isNone && (await newPriceOf(item))
  if (retail) await showActivated({ ...item, retail })
  else tell('itemActivated')
}

/** Without a label, the associate has to see it. */
async function newPriceOf({ upc }: ItemExceptionDetails) {
  const offering = ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc: Number(upc) })
  try {
    const { price } = await $oruLoading.during(offering, { title: () => text('gettingNewPrice') })
    return price?.amount.value
  } catch {
    return
  }
}

let shown: PopupHandle | undefined

function showActivated(item: ItemExceptionDetails) {
  shown?.close()
  shown = $kvTemplatePopup.show({
    title: text('thisItemHasBeenActivated'),
    content: { component: ActivatedItem, props: { item } },
    onlyOne: true,
  })
  return shown
}
