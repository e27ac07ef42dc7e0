import { ref } from 'vue'
import type { ServiceError } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import type { PendingExceptionItem } from '../../services/adapters/pending-exceptions'
import {
  isActive,
  PriceChangesActivitiesBusinessService,
  type Activation,
} from '../../services/business-services/price-changes-activities.business-service'
import { stops } from './why-stopped'

export interface Outcome {
  /** The items whose new prices are active. */
  activated: PendingExceptionItem[]
  /** The items that colleagues have already activated. */
  gone: PendingExceptionItem[]
  hasFailures: boolean
  /** The last failure. */
  failure?: ServiceError
  /** Set if this activation kept the remaining items from being tried. */
  stop?: { item: PendingExceptionItem; activation: Activation }
}

/**
 * Activates the items one after the other, while the associate waits. Some failures stop it, and the remaining items
 * stay unchanged.
 */
export async function activateAll(items: readonly PendingExceptionItem[]): Promise<Outcome> {
  const outcome: Outcome = { activated: [], gone: [], hasFailures: false }
  const percent = ref(0)

  async function run() {
    for (const [place, item] of items.entries()) {
      percent.value = Math.round((100 * place) / items.length)
      const activation = await PriceChangesActivitiesBusinessService.activateException(item)
      if (isActive(activation)) outcome.activated.push(item)
      else if (activation.end === 'gone') outcome.gone.push(item)
      else Object.assign(outcome, { hasFailures: true, failure: activation.failure })
      if (stops(activation)) return void (outcome.stop = { item, activation })
    }
  }

  const title = () =>
    items.length > 1 ? `${text('activating')} (${percent.value}%)` : text('activatingException')
  await $oruLoading.during(run(), { title, isChange: true })
  return outcome
}
