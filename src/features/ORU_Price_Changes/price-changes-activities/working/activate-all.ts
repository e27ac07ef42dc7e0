import { ref } from 'vue'
import { $oruLoading } from '@/core/overlays/loading'
import { text, type TextKey } from '@/core/text'
import type { PendingExceptionItem } from '../../services/adapters/pending-exceptions'
import { PriceChangesActivitiesBusinessService } from '../../services/business-services/price-changes-activities.business-service'
import { whyStopped } from './why-stopped'

export interface Outcome {
  activated: PendingExceptionItem[]
  hasFailures: boolean
  /** Why the others were not tried. */
  whyStopped?: TextKey
}

/** Activates one item after the other. What stops it leaves the rest as it is, and so does leaving the screen. */
export async function activateAll(
  items: readonly PendingExceptionItem[],
  isLeft: () => boolean,
): Promise<Outcome> {
  const outcome: Outcome = { activated: [], hasFailures: false }
  const percent = ref(0)

  async function run() {
    for (const [place, item] of items.entries()) {
      if (isLeft()) outcome.whyStopped = 'activationCancelled'
      if (outcome.whyStopped) return
      percent.value = Math.round((100 * place) / items.length)
      await activate(item)
    }
  }

  async function activate(item: PendingExceptionItem) {
    try {
      const { isGivenUp } = await PriceChangesActivitiesBusinessService.activateException(item)
      outcome.activated.push(item)
      if (isGivenUp) outcome.whyStopped = 'activationCancelled'
    } catch (failure) {
      outcome.hasFailures = true
      outcome.whyStopped = whyStopped(failure)
    }
  }

  const title = () =>
    items.length > 1 ? `${text('activating')} (${percent.value}%)` : text('activatingException')
  await $oruLoading.during(run(), { title })
  return outcome
}
